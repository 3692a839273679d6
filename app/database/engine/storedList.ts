import { describe, type Property } from './property';
import type { Row } from './row';
import { quote } from './sql';
import type { Store } from './store';
import type { Table } from './table';
import { saveElement } from './upsert';

/** The links of one list property of one record: the row ids of its elements in order. */
export class StoredList {
  /** Counts the changes other than growth. */
  version = 0;
  private loaded: number[] | undefined;
  readonly elements: Table;

  constructor(
    readonly owner: Row,
    readonly property: Property,
  ) {
    this.elements = owner.table.store.getTable(getElementType(property));
  }

  /** A list that was not read before its database closed is empty. */
  get ids(): readonly number[] {
    this.loaded ??= this.owner.table.store.isOpen ? this.links.read(this.owner.id) : [];
    return this.loaded;
  }

  assign(elements: unknown): void {
    if (typeof elements !== 'object' || elements === null || !(Symbol.iterator in elements)) {
      throw new TypeError(`${describe(this.property)} takes a list`);
    }
    this.owner.table.store.checkWritable(this.owner);
    const ids = Array.from(elements as Iterable<unknown>, (element) => saveElement(this.elements, element));
    // The links at the beginning that stay as they are: growing a list costs only what is new.
    let same = 0;
    while (same < ids.length && ids[same] === this.ids[same]) {
      same++;
    }
    this.write(same, ids.slice(same));
  }

  append(elements: readonly unknown[]): void {
    this.owner.table.store.checkWritable(this.owner);
    this.write(
      this.ids.length,
      elements.map((element) => saveElement(this.elements, element)),
    );
  }

  remove(id: number): void {
    const start = this.ids.indexOf(id);
    this.write(
      start,
      this.ids.slice(start).filter((other) => other !== id),
    );
  }

  forget(): void {
    this.version++;
    this.loaded = undefined;
  }

  private get links(): LinkTable {
    return this.owner.table.store.getLinks(this.property);
  }

  private write(start: number, ids: readonly number[]): void {
    const loaded = this.ids as number[];
    if (start === loaded.length && ids.length === 0) {
      return;
    }
    this.owner.noteWrite(this.property, null);
    if (start < loaded.length) {
      this.version++;
      this.links.cut(this.owner.id, start);
      loaded.length = start;
    }
    for (const id of ids) {
      this.links.insert(this.owner.id, loaded.length, id);
      loaded.push(id);
    }
  }
}

export function getElementType({ definition }: Property): string {
  return definition.type === 'list' || definition.type === 'backLinks' ? definition.of : '';
}

export function getLinkTableName(property: Property): string {
  return quote(describe(property));
}

/** The links of one list property, for all records of its type. */
export class LinkTable {
  readonly read: (owner: number) => number[];
  readonly insert: (owner: number, position: number, target: number) => void;
  readonly cut: (owner: number, start: number) => void;
  readonly findOwners: (target: number) => number[];

  constructor(store: Store, property: Property) {
    const name = getLinkTableName(property);
    const read = store.file.prepare(`SELECT target FROM ${name} WHERE owner = ? ORDER BY position`);
    const insert = store.file.prepare(`INSERT INTO ${name} (owner, position, target) VALUES (?, ?, ?)`);
    const cut = store.file.prepare(`DELETE FROM ${name} WHERE owner = ? AND position >= ?`);
    const findOwners = store.file.prepare(`SELECT DISTINCT owner FROM ${name} WHERE target = ?`);
    this.read = (owner) => read.all(owner).map(([target]) => target as number);
    this.insert = (owner, position, target) => insert.run(owner, position, target);
    this.cut = (owner, start) => cut.run(owner, start);
    this.findOwners = (target) => findOwners.all(target).map(([owner]) => owner as number);
  }
}
