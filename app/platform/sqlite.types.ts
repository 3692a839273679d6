export type SqlValue = string | number | null | Uint8Array;

/**
 * A prepared statement; preparing costs more than running, so keep it. Valid until its database is closed.
 * Whole numbers reach columns declared INTEGER as integers; an undeclared column may hold them as floats.
 */
export interface SqliteStatement {
  run(...values: SqlValue[]): void;
  /** All rows, each as the list of its columns' values. */
  all(...values: SqlValue[]): SqlValue[][];
  /** The first row, or nothing. */
  get(...values: SqlValue[]): SqlValue[] | undefined;
}

/** One open database file. Everything is synchronous; integers come back as numbers. */
export interface SqliteDatabase {
  readonly path: string;
  /** Runs statements without values, separated by ";". */
  exec(sql: string): void;
  prepare(sql: string): SqliteStatement;
  /** A transaction that is still open is rolled back. Closing again does nothing. */
  close(): void;
}

/**
 * - `full`: no room left; `blocked`: the storage refuses to open; `failed`: any other failed write. The app goes on
 *   in memory and what is not stored yet is tried again.
 * - `openElsewhere`: another tab has the files. `initialize` waits until that tab closes.
 * - `notLoaded`: SQLite itself could not be had, so `initialize` failed and no file can be opened.
 * - `damaged`: the file could not be read. It was kept as `keptAs` and an empty one took its place.
 * - `solved`: the `full`, `blocked`, `failed` or `openElsewhere` reported before is over.
 */
export interface StorageProblem {
  kind: 'full' | 'blocked' | 'failed' | 'openElsewhere' | 'notLoaded' | 'damaged' | 'solved';
  fileName?: string;
  keptAs?: string;
  error?: unknown;
}

export interface Sqlite {
  /**
   * Makes every stored database file readable without waiting. Awaited once at process entry, before the first `open`;
   * on platforms whose files can be read directly it resolves at once. Listen to `onProblem` first: while another tab
   * has the files this waits.
   */
  initialize(): Promise<void>;
  /**
   * Opens or creates the file of that name; a file is open once at a time. When the stored file cannot be read it is
   * kept under another name, reported as `damaged`, and the database given back is empty.
   */
  open(fileName: string): SqliteDatabase;
  exists(fileName: string): boolean;
  /** Removes a closed file for good; one that does not exist is no error. */
  delete(fileName: string): void;
  /** Resolves when every finished transaction has reached the disk; rejects when that failed. */
  flush(): Promise<void>;
  /**
   * Calls `listener` with each problem from now on, and first with those that still stand. Gives the function that
   * stops it.
   */
  onProblem(listener: (problem: StorageProblem) => void): () => void;
}
