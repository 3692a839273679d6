import wasmUrl from '@sqlite.org/sqlite-wasm/sqlite3.wasm';
import { clock } from './clock';
import { lockDatabaseFiles } from './sqliteLock';
import { PagedFile } from './sqlitePagedFile';
import type { StorageProblems } from './sqliteProblems';
import { SqliteSaver } from './sqliteSaver';
import { SqliteStorage, type StoredFile } from './sqliteStorage';
import { loadSqliteWasm, type OpenDatabase } from './sqliteWasm';
import { SqliteError, type WasmDatabase } from './sqliteWasmDatabase';

export async function loadDatabaseFiles(problems: StorageProblems): Promise<DatabaseFiles> {
  const [openDatabase, { storage, storedFiles }] = await Promise.all([
    loadSqliteWasm(wasmUrl),
    loadStoredFiles(problems),
  ]);
  return new DatabaseFiles(openDatabase, storage, storedFiles, problems);
}

async function loadStoredFiles(problems: StorageProblems) {
  let storage: SqliteStorage | undefined;
  try {
    await lockDatabaseFiles(problems);
    storage = await SqliteStorage.open();
    return { storage, storedFiles: await storage.load() };
  } catch (error) {
    storage?.close();
    problems.report({ kind: 'blocked', error });
    return { storage: undefined, storedFiles: [] };
  }
}

/** The open and stored files of this tab. They lie in memory, and their changes follow into the browser's storage. */
export class DatabaseFiles {
  readonly saver: SqliteSaver;
  private readonly files: PagedFile[] = [];
  private readonly connections = new Map<PagedFile, WasmDatabase>();

  constructor(
    private readonly openDatabase: OpenDatabase,
    storage: SqliteStorage | undefined,
    storedFiles: StoredFile[],
    private readonly problems: StorageProblems,
  ) {
    const isInTransaction = (file: PagedFile) => this.connections.get(file)?.isInTransaction ?? false;
    this.saver = new SqliteSaver(this.files, storage, isInTransaction, problems);
    for (const stored of storedFiles) {
      const file = this.add(stored.name, stored.id);
      file.storedPages = stored.pageCount;
      if (stored.keptAside) {
        file.state = 'keptAside';
      } else if (stored.pages) {
        file.pages.push(...stored.pages);
      } else {
        this.keepAside(file, new Error('Pages of the file are missing'));
      }
    }
    // The last chance before the page is frozen or closed.
    document.addEventListener('visibilitychange', () => this.saver.saveNow());
    window.addEventListener('pagehide', () => this.saver.saveNow());
  }

  find(fileName: string): PagedFile | undefined {
    return this.files.find((file) => file.state === 'live' && file.name === fileName);
  }

  open(fileName: string): WasmDatabase {
    const file = this.find(fileName);
    if (file && this.connections.has(file)) {
      throw new Error(`The database "${fileName}" is open already`);
    }
    try {
      return this.connect(file ?? this.add(fileName));
    } catch (error) {
      if (!file || !(error instanceof SqliteError) || !error.isDamage) {
        throw error;
      }
      this.keepAside(file, error);
      return this.connect(this.add(fileName));
    }
  }

  delete(fileName: string): void {
    const file = this.find(fileName);
    if (file && this.connections.has(file)) {
      throw new Error(`The database "${fileName}" is still open`);
    }
    file?.retire('deleted');
  }

  private connect(file: PagedFile): WasmDatabase {
    const connection = this.openDatabase(file, () => this.connections.delete(file));
    this.connections.set(file, connection);
    return connection;
  }

  private add(name: string, id = 1 + Math.max(0, ...this.files.map((file) => file.id))): PagedFile {
    const file = new PagedFile(id, name, this.saver.requestSave);
    this.files.push(file);
    return file;
  }

  private keepAside(file: PagedFile, error: Error): void {
    const fileName = file.name;
    const keptAs = `${fileName}.damaged-${clock().currentTimeMillis()}`;
    file.retire('keptAside', keptAs);
    this.problems.report({ kind: 'damaged', fileName, keptAs, error });
  }
}
