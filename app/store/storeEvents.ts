import { EventEmitter } from '../foundation/eventEmitter';
import type { StoreAction } from './actions';

/**
 * How code outside the screens reaches the store. Without a store, as in a background task, what it hands over is
 * dropped.
 */
class StoreEventEmitter extends EventEmitter<{ dispatchAction: StoreAction }> {
  addDispatchActionListener(listener: (action: StoreAction) => void): void {
    this.addListener('dispatchAction', listener);
  }

  onDispatchAction(action: StoreAction): void {
    this.notifyListeners('dispatchAction', action);
  }
}

export const StoreEvents = new StoreEventEmitter(['dispatchAction']);
