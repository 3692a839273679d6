export type SqlValue = string | number | null | Uint8Array;

/** A prepared statement; kept by the database that made it and valid until that database is closed. */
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
  close(): void;
}

export interface StorageProblem {
  kind: 'full' | 'blocked' | 'openElsewhere' | 'damaged' | 'failed';
  fileName?: string;
  error?: unknown;
}

export interface Sqlite {
  /**
   * Makes every stored database file readable without waiting. Awaited once at process entry, before the first `open`;
   * on platforms whose files can be read directly it resolves at once.
   */
  initialize(): Promise<void>;
  /** Opens or creates the file of that name. Throws when the file is damaged, after setting a copy of it aside. */
  open(fileName: string): SqliteDatabase;
  exists(fileName: string): boolean;
  delete(fileName: string): void;
  /** Resolves when every finished transaction has reached the disk. */
  flush(): Promise<void>;
  /** Called with each problem of the storage beneath, now and later. Gives the function that stops it. */
  onProblem(listener: (problem: StorageProblem) => void): () => void;
}
