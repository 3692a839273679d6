import wasmUrl from '@sqlite.org/sqlite-wasm/sqlite3.wasm';
import { lockDatabaseFiles } from './sqliteLock';
import { type FileDriver, getNameAside } from './sqliteOpenFiles';
import { PagedFile } from './sqlitePagedFile';
import type { StorageProblems } from './sqliteProblems';
import { SqliteSaver } from './sqliteSaver';
import type { StoredFile } from './sqliteStorage';
import { loadSqliteWasm, type OpenDatabase } from './sqliteWasm';
import type { WasmDatabase } from './sqliteWasmDatabase';

export async function loadDatabaseFiles(problems: StorageProblems): Promise<DatabaseFiles> {
  const saver = new SqliteSaver(problems);
  const [openDatabase, storedFiles] = await Promise.all([
    loadSqliteWasm(wasmUrl),
    lockDatabaseFiles(problems).then(() => saver.load()),
  ]);
  const files = new DatabaseFiles(openDatabase, saver);
  for (const stored of storedFiles) {
    files.restore(stored, problems);
  }
  // The last chance before the page is frozen or closed.
  document.addEventListener('visibilitychange', () => saver.saveNow());
  window.addEventListener('pagehide', () => saver.saveNow());
  return files;
}

/** The database files of this tab. They lie in memory, and their changes follow into the browser's storage. */
export class DatabaseFiles implements FileDriver {
  constructor(
    private readonly openDatabase: OpenDatabase,
    readonly saver: SqliteSaver,
  ) {}

  restore({ id, name, pageCount, keptAside, pages }: StoredFile, problems: StorageProblems): void {
    const file = this.add(name, id);
    file.storedPages = pageCount;
    if (keptAside) {
      file.state = 'keptAside';
    } else if (pages) {
      file.pages.push(...pages);
    } else {
      const keptAs = getNameAside(name);
      file.retire('keptAside', keptAs);
      problems.report({ kind: 'damaged', fileName: name, keptAs, error: new Error('Pages of the file are missing') });
    }
  }

  connect(fileName: string, onClose: () => void): WasmDatabase {
    const file = this.find(fileName) ?? this.add(fileName);
    const database = this.openDatabase(file, onClose);
    file.isInTransaction = () => database.isInTransaction;
    return database;
  }

  exists(fileName: string): boolean {
    return this.find(fileName) !== undefined;
  }

  /** Only damaged files get another name, and then nobody opens them again. */
  rename(fileName: string, newName: string): void {
    this.find(fileName)?.retire('keptAside', newName);
  }

  delete(fileName: string): void {
    this.find(fileName)?.retire('deleted');
  }

  private find(fileName: string): PagedFile | undefined {
    return this.saver.files.find((file) => file.state === 'live' && file.name === fileName);
  }

  private add(name: string, id = 1 + Math.max(0, ...this.saver.files.map((file) => file.id))): PagedFile {
    const file = new PagedFile(id, name, this.saver.requestSave);
    this.saver.files.push(file);
    return file;
  }
}
