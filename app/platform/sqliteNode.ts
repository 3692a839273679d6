import { existsSync, mkdirSync, renameSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { clock } from './clock';
import type { Sqlite, SqliteDatabase, SqliteStatement, SqlValue } from './sqlite.types';
import { createStorageProblems } from './sqliteProblems';

/**
 * SQLite in Node, for tests and the server. Without a folder the files lie in memory and last as long as this object.
 */
export function createNodeSqlite(folder?: string): Sqlite {
  const problems = createStorageProblems();
  const openFiles = new Map<string, Database.Database>();
  const files = folder === undefined ? createMemoryFiles() : createFolderFiles(folder);

  const connect = (fileName: string): Database.Database => {
    const connection = files.connect(fileName);
    try {
      // Reads the header, which opening alone does not.
      connection.pragma('schema_version');
      connection.pragma('foreign_keys = OFF');
      return connection;
    } catch (error) {
      connection.close();
      throw error;
    }
  };

  return {
    initialize: async () => {},
    open(fileName) {
      if (openFiles.has(fileName)) {
        throw new Error(`The database "${fileName}" is open already`);
      }
      let connection: Database.Database;
      try {
        connection = connect(fileName);
      } catch (error) {
        if (!isDamage(error)) {
          throw error;
        }
        const keptAs = `${fileName}.damaged-${clock().currentTimeMillis()}`;
        files.rename(fileName, keptAs);
        connection = connect(fileName);
        problems.report({ kind: 'damaged', fileName, keptAs, error });
      }
      openFiles.set(fileName, connection);
      return createDatabase(fileName, connection, () => {
        openFiles.delete(fileName);
        files.close(fileName, connection);
      });
    },
    exists: (fileName) => openFiles.has(fileName) || files.exists(fileName),
    delete(fileName) {
      if (openFiles.has(fileName)) {
        throw new Error(`The database "${fileName}" is still open`);
      }
      files.delete(fileName);
    },
    async flush() {
      for (const connection of openFiles.values()) {
        connection.pragma('wal_checkpoint');
      }
    },
    onProblem: problems.onProblem,
  };
}

function createDatabase(path: string, connection: Database.Database, close: () => void): SqliteDatabase {
  return {
    path,
    exec: (sql) => {
      connection.exec(sql);
    },
    prepare: (sql) => createStatement(connection.prepare(sql)),
    close: () => {
      if (connection.open) {
        close();
      }
    },
  };
}

function createStatement(statement: Database.Statement): SqliteStatement {
  if (!statement.reader) {
    return {
      run: (...values) => {
        statement.run(...values);
      },
      all: (...values) => {
        statement.run(...values);
        return [];
      },
      get: (...values) => {
        statement.run(...values);
        return undefined;
      },
    };
  }
  statement.raw();
  return {
    run: (...values) => {
      statement.all(...values);
    },
    all: (...values) => statement.all(...values) as SqlValue[][],
    get: (...values) => statement.get(...values) as SqlValue[] | undefined,
  };
}

function isDamage(error: unknown): boolean {
  return error instanceof Database.SqliteError && /^SQLITE_(NOTADB|CORRUPT)/.test(error.code);
}

interface Files {
  connect(fileName: string): Database.Database;
  close(fileName: string, connection: Database.Database): void;
  exists(fileName: string): boolean;
  rename(fileName: string, newName: string): void;
  delete(fileName: string): void;
}

function createMemoryFiles(): Files {
  const contents = new Map<string, Buffer>();
  return {
    connect(fileName) {
      const content = contents.get(fileName);
      contents.set(fileName, content ?? Buffer.alloc(0));
      return new Database(content?.length ? content : ':memory:');
    },
    close(fileName, connection) {
      if (connection.inTransaction) {
        connection.exec('ROLLBACK');
      }
      contents.set(fileName, connection.serialize());
      connection.close();
    },
    exists: (fileName) => contents.has(fileName),
    rename(fileName, newName) {
      contents.set(newName, contents.get(fileName) ?? Buffer.alloc(0));
      contents.delete(fileName);
    },
    delete: (fileName) => {
      contents.delete(fileName);
    },
  };
}

/** SQLite keeps unfinished work beside a file; it belongs to that file alone. */
const SUFFIXES = ['', '-wal', '-shm', '-journal'];

function createFolderFiles(folder: string): Files {
  const getPath = (fileName: string) => join(folder, fileName);
  return {
    connect(fileName) {
      mkdirSync(folder, { recursive: true });
      const connection = new Database(getPath(fileName));
      try {
        // A commit that the process has finished survives its crash; a power cut may cost the last moments.
        connection.pragma('journal_mode = WAL');
        connection.pragma('synchronous = NORMAL');
        return connection;
      } catch (error) {
        connection.close();
        throw error;
      }
    },
    close: (_fileName, connection) => {
      connection.close();
    },
    exists: (fileName) => existsSync(getPath(fileName)),
    rename(fileName, newName) {
      for (const suffix of SUFFIXES) {
        if (existsSync(getPath(fileName) + suffix)) {
          renameSync(getPath(fileName) + suffix, getPath(newName) + suffix);
        }
      }
    },
    delete(fileName) {
      for (const suffix of SUFFIXES) {
        rmSync(getPath(fileName) + suffix, { force: true });
      }
    },
  };
}
