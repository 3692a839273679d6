import { callListener, type Observer } from './notifier';
import type { Store } from './store';
import type { ListChanges, LiveResults, ResultsListener } from './types';
import type { View } from './view';

const NO_CHANGES: ListChanges = { deletions: [], insertions: [], newModifications: [], oldModifications: [] };

/**
 * Tells one listener of a result. Each has an account of its own: what one of them writes when it is called must not come
 * between the positions that the next one hears of and those that it knows.
 */
export class ResultsObserver<T> implements Observer {
  private isStarted = false;

  constructor(
    private readonly results: LiveResults<T>,
    private readonly listener: ResultsListener<T>,
    readonly view: View,
    private readonly store: Store,
  ) {
    store.checkOpen();
    view.startTelling();
    store.notifier.add(this);
  }

  stop(): void {
    this.store.notifier.remove(this);
    this.view.stopTelling();
  }

  notify(): void {
    const changes = this.view.tellChanges();
    if (!this.isStarted || changes) {
      const news = this.isStarted ? changes : undefined;
      this.isStarted = true;
      callListener(this.listener, this.results, news ?? NO_CHANGES);
    }
  }
}
