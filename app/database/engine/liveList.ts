import { createListQuery } from './query';
import { Results } from './results';
import type { StoredList } from './storedList';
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

  protected override getIds(): readonly number[] {
    return this.#list.ids;
  }
}
