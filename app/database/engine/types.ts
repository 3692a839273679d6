/** The contract of the object database: what its callers may rely on, apart from how it is done. */

export type PropertyDefinition = {
  /** The property may hold null. Without it a write that leaves it without a value fails. Lists are never null. */
  optional?: boolean;
  /** Taken by a new record whose write does not give the property. */
  default?: string | number | boolean;
  /**
   * Finds the records of a value quickly. Names of properties are for a value that many records share, such as the
   * vehicle of trips: they find the first of them in the order of each of these properties. Several names together find those that share
   * the values of all but the last, in the order of the last.
   */
  indexed?: true | readonly (string | readonly string[])[];
} & (
  | { type: 'text' | 'int' | 'float' | 'bool' | 'date' }
  /**
   * An ordered list of links to records of the type `of`; dropped elements stay as records of their own.
   * `owned`: the records live in this list alone, which is the only one of their type. They are stored together beside
   * its owner, some 25 bytes for a route point, and are removed when the list drops them or its owner is removed.
   * Records of another list are copied into this one. A key is unique within the list.
   */
  | { type: 'list'; of: string; owned?: true }
  | { type: 'intList' }
  /** A record of texts by text, read and written whole. */
  | { type: 'textMap' }
  /** Computed: the records of type `of` whose list `property` holds this record. */
  | { type: 'backLinks'; of: string; property: string }
);

export interface SchemaDefinition {
  name: string;
  /** Types without a primary key are made anew by every write that gives them as plain objects. */
  primaryKey?: string;
  /** In declared order. */
  properties: Record<string, PropertyDefinition>;
}

export interface ListChanges {
  /** Positions in the list as it was before the change. */
  deletions: number[];
  /** Positions in the list as it is now. */
  insertions: number[];
  /** Positions, in the list as it is now, of elements of which a property changed. */
  newModifications: number[];
  /** The same elements by their positions before the change. */
  oldModifications: number[];
}

export type ResultsListener<T> = (results: LiveResults<T>, changes: ListChanges) => void;

export interface RecordChanges {
  /** Names of the properties whose value truly changed. */
  changedProperties: string[];
  /** The record was removed from the database; its fields can still be read for the rest of the turn. */
  deleted: boolean;
}

export type RecordListener<T> = (record: LiveRecord<T>, changes: RecordChanges) => void;

/**
 * What every stored record offers besides its fields. Fields are read in place and can be assigned only inside a write
 * transaction. One record is one object as long as anybody holds it, so records compare by identity.
 * Listeners are called on a later turn, once per turn, and once soon after they are added, then with empty changes.
 */
export interface RecordMethods<T> {
  getSchemaName(): string;
  /** False once the record was removed or its database closed. */
  isValid(): boolean;
  addListener(listener: RecordListener<T>): void;
  removeListener(listener: RecordListener<T>): void;
  /**
   * A plain copy of the stored fields; its lists hold live records. `{ ...record }` copies nothing, since the fields are
   * accessors of the record's class.
   */
  toJSON(): T;
}

export type LiveRecord<T> = T & RecordMethods<T>;

/**
 * An ordered view of records that follows every write. Without `sorted` the records come in the order in which they
 * were created. Unlike an array it has no methods that change it.
 */
export interface LiveResults<T> extends Iterable<LiveRecord<T>> {
  readonly length: number;
  readonly [index: number]: LiveRecord<T>;
  /** Narrows by a further condition, in the language of parseCondition.ts; `$0`, `$1` ... stand for the arguments. */
  filtered(condition: string, ...args: unknown[]): LiveResults<T>;
  /**
   * Null comes first, and last when descending. Records that are equal in the property are ordered as before, at last by
   * their creation: the newest first when descending.
   */
  sorted(property: string, descending?: boolean): LiveResults<T>;
  isEmpty(): boolean;
  sum(property: string): number;
  /** A copy that no longer follows writes; its elements are still live records. */
  snapshot(): readonly LiveRecord<T>[];
  addListener(listener: ResultsListener<T>): void;
  removeListener(listener: ResultsListener<T>): void;
  map<U>(callback: (record: LiveRecord<T>, index: number) => U): U[];
  filter(callback: (record: LiveRecord<T>, index: number) => boolean): LiveRecord<T>[];
  find(callback: (record: LiveRecord<T>, index: number) => boolean): LiveRecord<T> | undefined;
  findIndex(callback: (record: LiveRecord<T>, index: number) => boolean): number;
  some(callback: (record: LiveRecord<T>, index: number) => boolean): boolean;
  every(callback: (record: LiveRecord<T>, index: number) => boolean): boolean;
  reduce<U>(callback: (sum: U, record: LiveRecord<T>, index: number) => U, start: U): U;
  forEach(callback: (record: LiveRecord<T>, index: number) => void): void;
  indexOf(record: T): number;
  includes(record: T): boolean;
  slice(start?: number, end?: number): LiveRecord<T>[];
}

/** The list property of a live record. `push` writes only the new elements, however long the list is. */
export interface LiveList<T> extends LiveResults<T> {
  push(...elements: (Partial<T> | LiveRecord<T>)[]): void;
}

export interface ObjectDatabase {
  readonly path: string;
  readonly schemaVersion: number;
  /**
   * Runs `change` as one transaction: when it throws, nothing of it remains and the error reaches the caller.
   * Within another transaction it is part of that one, which then fails as a whole.
   */
  write<Result>(change: () => Result): Result;
  readonly isInTransaction: boolean;
  /**
   * Creates a record or, when one with the same primary key exists, updates the given properties only.
   * What is missing or undefined stays as it was; null empties a property, and a list takes the place of the old one.
   * Date properties also take ISO 8601 text. Members that the schema lacks are ignored. Only inside `write`.
   */
  upsert<T>(schemaName: string, values: Partial<T>): LiveRecord<T>;
  /** `upsert` for who doesn't need the record. Quicker, as thousands of them arrive with a sync. */
  put<T>(schemaName: string, values: Partial<T>): void;
  /** Removes records for good. Only inside `write`. */
  delete(records: object | Iterable<object>): void;
  deleteAll(): void;
  get<T>(schemaName: string, primaryKey: string | number): LiveRecord<T> | undefined;
  getAll<T>(schemaName: string): LiveResults<T>;
  close(): void;
}

/** The database as an older version of the app wrote it, readable during a migration. */
export interface OldDatabase {
  readonly schemaVersion: number;
  /** Plain objects in stored order, with the properties that the old file had; empty when it lacks the type. */
  getAll(schemaName: string): Record<string, unknown>[];
}

/** During a migration: a write to a property that the schema lacks is ignored. */
export type Migration = (oldDatabase: OldDatabase, newDatabase: ObjectDatabase) => void;

export interface DatabaseOptions {
  fileName: string;
  schemas: readonly SchemaDefinition[];
  schemaVersion: number;
  migration?: Migration;
  /** Called outside of transactions after damage was met, when some records may be gone. */
  afterRescue?: (database: ObjectDatabase) => void;
}
