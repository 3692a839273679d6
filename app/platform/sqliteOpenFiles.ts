import { clock } from './clock';
import type { Sqlite, SqliteDatabase } from './sqlite.types';
import type { StorageProblems } from './sqliteProblems';

/** What the platforms do differently with database files. */
export interface FileDriver {
  /** Opens or creates the file and reads its beginning, so that a damaged one fails here. */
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
  const connect = (fileName: string) => driver.connect(fileName, () => openFiles.delete(fileName));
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

export function getNameAside(fileName: string): string {
  return `${fileName}.damaged-${clock().currentTimeMillis()}`;
}

/** SQLite's own words for the codes NOTADB and CORRUPT; not every library hands on the codes. */
function isDamage(error: unknown): boolean {
  return error instanceof Error && /file is not a database|disk image is malformed/.test(error.message);
}
