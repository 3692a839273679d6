import { EventEmitter } from '../foundation/eventEmitter';

/** Tells the home cards that it is time to choose anew which of them to show. */
class HomeCardEventEmitter extends EventEmitter<{ refreshHomeCards: undefined }> {
  onHomeCardsConditionUpdated(): void {
    this.notifyListeners('refreshHomeCards');
  }
}

export const HomeCardEvents = new HomeCardEventEmitter(['refreshHomeCards']);
