import { clock } from './clock';
import type { Sqlite, SqliteDatabase } from './sqlite.types';
import type { StorageProblems } from './sqliteProblems';

/** What the platforms do differently with database files. */
export interface FileDriver {
  /** Opens or creates the file. */
  connect(fileName: string, onClose: () => void): SqliteDatabase;
  exists(fileName: string): boolean;
  rename(fileName: string, newName: string): void;
  /** One that does not exist is no error. */
  delete(fileName: string): void;
}

/** Opens each file once at a time, and sets a damaged one aside instead of writing over it. */
export function createOpenFiles(
  driver: FileDriver,
  problems: StorageProblems,
): Pick<Sqlite, 'open' | 'exists' | 'delete'> {
  const openFiles = new Set<string>();
  const connect = (fileName: string) => {
    const database = driver.connect(fileName, () => openFiles.delete(fileName));
    try {
      checkPages(database);
      return database;
    } catch (error) {
      database.close();
      throw error;
    }
  };
  const connectOrReplace = (fileName: string) => {
    try {
      return connect(fileName);
    } catch (error) {
      if (!isDamage(error)) {
        throw error;
      }
      const keptAs = getNameAside(fileName);
      driver.rename(fileName, keptAs);
      problems.report({ kind: 'damaged', fileName, keptAs, error });
      return connect(fileName);
    }
  };

  return {
    open(fileName) {
      if (openFiles.has(fileName)) {
        throw new Error(`The database "${fileName}" is open already`);
      }
      const database = connectOrReplace(fileName);
      openFiles.add(fileName);
      return database;
    },
    exists: (fileName) => driver.exists(fileName),
    delete(fileName) {
      if (openFiles.has(fileName)) {
        throw new Error(`The database "${fileName}" is still open`);
      }
      driver.delete(fileName);
    },
  };
}

/**
 * Damage further on in the file would otherwise come up at some later reading, again at each start of the app. This takes
 * 2 to 4 ms for a megabyte.
 */
function checkPages(database: SqliteDatabase): void {
  const [finding] = database.prepare('PRAGMA quick_check(1)').get() ?? [];
  if (finding !== 'ok') {
    throw new Error(`database disk image is malformed: ${finding}`);
  }
}

export function getNameAside(fileName: string): string {
  return `${fileName}.damaged-${clock().currentTimeMillis()}`;
}

/** SQLite's own words for the codes NOTADB and CORRUPT; not every library hands on the codes. */
function isDamage(error: unknown): boolean {
  return error instanceof Error && /file is not a database|disk image is malformed/.test(error.message);
}
