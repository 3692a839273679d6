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
    return this.#list.ids.length;
  }

  push(...elements: (object | LiveRecord<object>)[]): void {
    this.#list.append(elements);
  }

  /** Kept while the record is in use: a route that is being recorded is read again for each new point. */
  override snapshot(): readonly LiveRecord<object>[] {
    const { ids, version, elements } = this.#list;
    const known = this.#known?.version === version ? this.#known.records : [];
    if (known.length < ids.length) {
      known.push(...elements.loadRows(ids.slice(known.length)).map((row) => asLiveRecord<object>(row)));
    }
    this.#known = { records: known, version };
    return known.slice();
  }
  #known: { records: LiveRecord<object>[]; version: number } | undefined;

  override [Symbol.iterator](): Iterator<LiveRecord<object>> {
    return this.snapshot()[Symbol.iterator]();
  }

  protected override getIds(): readonly number[] {
    return this.#list.ids;
  }
}
