import { createListQuery } from './query';
import { Results } from './results';
import type { StoredList } from './storedList';
import { asLiveRecord } from './storedRecord';
import type { LiveList as LiveListContract, LiveRecord } from './types';

export class LiveList extends Results<object> implements LiveListContract<object> {
  readonly #list: StoredList;

  constructor(list: StoredList) {
    super(createListQuery(list));
    this.#list = list;
  }

  override get length(): number {
    return this.#list.length;
  }

  push(...elements: (object | LiveRecord<object>)[]): void {
    const { table } = this.#list.owner;
    table.store.checkWritable(this.#list.owner);
    table.store.write(() => this.#list.append(elements));
  }

  /** The records are cached, because a route that is being recorded is read again for each new point. */
  override snapshot(): readonly LiveRecord<object>[] {
    const { ids, version } = this.#list;
    if (this.#cached?.version !== version) {
      this.#cached = { records: [], length: 0, version };
    }
    const cached = this.#cached;
    if (cached.length < ids.length) {
      for (const row of this.#list.loadRows(ids.slice(cached.length))) {
        cached.records.push(asLiveRecord<object>(row));
      }
      cached.length = ids.length;
    }
    return cached.records.slice();
  }
  /** `length` is the number of ids that were looked up, including those of removed records. */
  #cached: { records: LiveRecord<object>[]; length: number; version: number } | undefined;

  override [Symbol.iterator](): Iterator<LiveRecord<object>> {
    return this.snapshot()[Symbol.iterator]();
  }

  protected override getIds(): readonly number[] {
    return this.#list.ids;
  }
}
