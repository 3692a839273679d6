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
      const suspicion = getSuspicionName(fileName);
      if (driver.exists(suspicion)) {
        checkWholeFile(database);
        driver.delete(suspicion);
      } else {
        database.prepare('SELECT 1 FROM sqlite_schema').get();
      }
      return reportDamage(database, () => rememberSuspicion(driver, suspicion));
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
      driver.delete(getSuspicionName(fileName));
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
      driver.delete(getSuspicionName(fileName));
    },
  };
}

/**
 * Checking a whole file takes seconds for a log with years of routes. So it waits until a statement has met damage, which
 * an empty file of this name keeps in mind until the next opening.
 */
function getSuspicionName(fileName: string): string {
  return `${fileName}.suspected`;
}

function rememberSuspicion(driver: FileDriver, suspicion: string): void {
  if (driver.exists(suspicion)) {
    return;
  }
  try {
    const file = driver.connect(suspicion, () => {});
    file.exec('CREATE TABLE suspicion (id)');
    file.close();
  } catch {
    // The disk may be full. The next statement that meets the damage tries again.
  }
}

function checkWholeFile(database: SqliteDatabase): void {
  const [finding] = database.prepare('PRAGMA integrity_check(1)').get() ?? [];
  if (finding !== 'ok') {
    throw new Error(`database disk image is malformed: ${finding}`);
  }
}

/** The same database, which calls `onDamage` whenever a statement fails because of damage in the file. */
function reportDamage(database: SqliteDatabase, onDamage: () => void): SqliteDatabase {
  const watch =
    <Args extends unknown[], Result>(run: (...args: Args) => Result) =>
    (...args: Args): Result => {
      try {
        return run(...args);
      } catch (error) {
        if (isDamage(error)) {
          onDamage();
        }
        throw error;
      }
    };
  return {
    path: database.path,
    exec: watch((sql) => database.exec(sql)),
    prepare: watch((sql) => {
      const statement = database.prepare(sql);
      return {
        run: watch((...values) => statement.run(...values)),
        all: watch((...values) => statement.all(...values)),
        get: watch((...values) => statement.get(...values)),
      };
    }),
    close: () => database.close(),
  };
}

export function getNameAside(fileName: string): string {
  return `${fileName}.damaged-${clock().currentTimeMillis()}`;
}

/** SQLite's own words for the codes NOTADB and CORRUPT; not every library hands on the codes. */
function isDamage(error: unknown): boolean {
  return (
    error instanceof Error &&
    /file is not a database|disk image is malformed|malformed database schema/.test(error.message)
  );
}
