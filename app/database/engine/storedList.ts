import { describe, type Property } from './property';
import type { Row } from './row';
import { quote } from './sql';
import type { Table } from './table';

/** What memory holds of one list property of one record. */
export interface StoredList {
  readonly owner: Row;
  readonly property: Property;
  readonly elements: Table;
  /** Counts the changes other than growth. */
  readonly version: number;
  /** The row ids of the elements in order; none when it was not read before its database closed. */
  readonly ids: readonly number[];
  /** Known without reading the elements. */
  readonly length: number;
  /** The elements of these ids, less those that were removed before anybody read them. */
  loadRows(ids: readonly number[]): Row[];
  assign(elements: Iterable<unknown>): void;
  append(elements: readonly unknown[]): void;
  remove(element: Row): void;
  /** The owner is removed. What the list holds can still be read. */
  release(): void;
  /** Everything was removed from the database at once. */
  clear(): void;
  /** Goes back to what it was before the transaction, which was undone. */
  forgetWrites(): void;
  /** The transaction is committed. */
  keepWrites(): void;
}

export function getElementType({ definition }: Property): string {
  return definition.type === 'list' || definition.type === 'backLinks' ? definition.of : '';
}

/** What is written to a list must be one. */
export function toElements(property: Property, value: unknown): Iterable<unknown> {
  if (typeof value !== 'object' || value === null || !(Symbol.iterator in value)) {
    throw new TypeError(`${describe(property)} takes a list`);
  }
  return value as Iterable<unknown>;
}

/** An owned list keeps its elements in a table of its own; the others keep links to records of their own. */
export function isOwned({ definition }: Property): boolean {
  return definition.type === 'list' && definition.owned === true;
}

export function getLinkTableName(property: Property): string {
  return quote(describe(property));
}
