import type { Sqlite, SqliteDatabase, StorageLoss } from '../sqlite.types';
import type { PageSource } from './sqliteBtree';
import { isFull, type StorageProblems } from './sqliteProblems';
import { RescuingDatabase } from './sqliteRescuingDatabase';
import { type SchemaEntry, salvage } from './sqliteSalvage';

/** What the platforms do differently with database files. */
export interface FileDriver {
  /** Opens or creates the file. */
  connect(fileName: string, onClose: () => void): SqliteDatabase;
  exists(fileName: string): boolean;
  rename(fileName: string, newName: string): void;
  /** Renames a damaged file, which nobody opens again. */
  setAside(fileName: string, newName: string): void;
  /** One that does not exist is no error. */
  delete(fileName: string): void;
  /** The pages of a closed file. */
  read(fileName: string): DamagedFile;
}

export interface DamagedFile extends PageSource {
  /** What is known of the tables without the file. */
  readonly schema?: SchemaEntry[];
  close?(): void;
}

/** Opens each file once at a time. From a damaged one it brings all that can be read into a new file. */
export function createOpenFiles(
  driver: FileDriver,
  problems: StorageProblems,
): Pick<Sqlite, 'open' | 'exists' | 'delete'> {
  const openFiles = new Set<string>();

  const connect = (fileName: string) => {
    const database = driver.connect(fileName, () => {});
    try {
      database.prepare('SELECT 1 FROM sqlite_schema').get();
      return database;
    } catch (error) {
      database.close();
      throw error;
    }
  };

  /** The file must be closed. */
  const rescue = (fileName: string, error: unknown) => {
    const rescued = getRescuedName(fileName);
    driver.delete(rescued);
    const { losses, failure } = copyReadable(driver, fileName, rescued, problems);
    const keptAs = `${fileName}.damaged`;
    // One is enough to look into, and a person's disk is small.
    driver.delete(keptAs);
    driver.setAside(fileName, keptAs);
    if (losses) {
      driver.rename(rescued, fileName);
    }
    problems.report({ kind: 'damaged', fileName, keptAs, losses, error: failure ?? error });
    return connect(fileName);
  };

  return {
    open(fileName) {
      if (openFiles.has(fileName)) {
        throw new Error(`The database "${fileName}" is open already`);
      }
      if (!driver.exists(fileName) && driver.exists(getRescuedName(fileName))) {
        // The process ended between the two names.
        driver.rename(getRescuedName(fileName), fileName);
      }
      const database = new RescuingDatabase(fileName, connect, rescue, problems.report, () =>
        openFiles.delete(fileName),
      );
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

const getRescuedName = (fileName: string) => `${fileName}.rescued`;

/** Answers what was lost, or why nothing could be read. Fails when the disk is full, and leaves no copy then. */
function copyReadable(
  driver: FileDriver,
  fileName: string,
  newName: string,
  problems: StorageProblems,
): { losses?: StorageLoss[]; failure?: unknown } {
  const file = driver.read(fileName);
  const copy = driver.connect(newName, () => {});
  try {
    const losses = salvage(file, copy, file.schema);
    copy.close();
    return { losses };
  } catch (error) {
    copy.close();
    driver.delete(newName);
    if (isFull(error)) {
      problems.report({ kind: 'full', fileName, error });
      throw error;
    }
    return { failure: error };
  } finally {
    file.close?.();
  }
}
