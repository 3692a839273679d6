import { Listeners, type Observer } from './notifier';
import type { Store } from './store';
import type { ListChanges, LiveResults, ResultsListener } from './types';
import type { View } from './view';

const NO_CHANGES: ListChanges = { deletions: [], insertions: [], newModifications: [], oldModifications: [] };

export class ResultsObserver<T> implements Observer {
  private readonly listeners: Listeners<LiveResults<T>, ListChanges>;

  constructor(
    results: LiveResults<T>,
    private readonly view: View,
    private readonly store: Store,
  ) {
    this.listeners = new Listeners(results, NO_CHANGES);
  }

  add(listener: ResultsListener<T>): void {
    this.store.checkOpen();
    if (this.listeners.size === 0) {
      this.view.startTelling();
    }
    this.listeners.add(listener);
    this.store.notifier.add(this);
  }

  remove(listener: ResultsListener<T>): void {
    this.listeners.remove(listener);
    if (this.listeners.size === 0) {
      this.store.notifier.remove(this);
      this.view.stopTelling();
    }
  }

  notify(): void {
    this.listeners.call(this.view.tellChanges());
  }
}
