import { PAGE_SIZE, type PagedFile } from './sqlitePagedFile';

/*
 * The database files as they lie in people's browsers, in IndexedDB:
 *   files:  file id -> FileEntry
 *   pages:  [file id, page number] -> the bytes of the page
 *   owners: the numbers of the last tabs that might write; each new owner takes the next one
 */
const DATABASE = 'jorvela.files';
const FILES = 'files';
const PAGES = 'pages';
const OWNERS = 'owners';
const KEPT_OWNERS = 100;

/** The pages of a large file are asked for in parts at the same time, which takes a third less. */
const PAGES_PER_REQUEST = 64;

interface FileEntry {
  id: number;
  name: string;
  pageCount: number;
  keptAside: boolean;
}

export interface StoredFile extends FileEntry {
  /** Undefined when pages are missing, or when the file is kept aside. */
  pages?: Uint8Array[];
}

/** Another tab has taken the files over. */
export class NotOwnerError extends Error {
  constructor() {
    super('Another tab has the database files');
  }
}

export class SqliteStorage {
  private constructor(
    private readonly connection: IDBDatabase,
    private owner?: number,
  ) {}

  /** `onClose`: the browser has closed it, as it does when a person clears the site's data. */
  static async open(onClose: () => void): Promise<SqliteStorage> {
    const opening = indexedDB.open(DATABASE, 1);
    opening.onupgradeneeded = () => {
      for (const store of [FILES, PAGES, OWNERS]) {
        opening.result.createObjectStore(store);
      }
    };
    const connection = await getResult(opening);
    connection.onclose = onClose;
    return new SqliteStorage(connection);
  }

  /**
   * Takes the files over from whoever had them, or goes on as the given owner. Nobody else can save from then on.
   * `isEmpty`: nobody has had files here before, or the browser has thrown them away.
   */
  async claim(owner?: number): Promise<{ owner: number; isEmpty: boolean }> {
    const transaction = this.connection.transaction(OWNERS, 'readwrite');
    const owners = transaction.objectStore(OWNERS);
    const last = (await getResult(owners.getAllKeys())).at(-1) as number | undefined;
    if (owner !== undefined && last !== undefined && last !== owner) {
      throw new NotOwnerError();
    }
    this.owner = last === undefined || owner === undefined ? (last ?? 0) + 1 : owner;
    owners.put(true, this.owner);
    // The ones before stay, so that each of their tabs finds its next number taken.
    owners.delete(IDBKeyRange.upperBound(this.owner - KEPT_OWNERS));
    await getEnd(transaction);
    return { owner: this.owner, isEmpty: last === undefined };
  }

  async load(): Promise<StoredFile[]> {
    const transaction = this.connection.transaction([FILES, PAGES]);
    const entries: FileEntry[] = await getResult(transaction.objectStore(FILES).getAll());
    const pages = transaction.objectStore(PAGES);
    return Promise.all(
      entries.map(async (entry) => {
        if (entry.keptAside) {
          return entry;
        }
        const parts: Promise<Uint8Array[]>[] = [];
        for (let start = 0; start < entry.pageCount; start += PAGES_PER_REQUEST) {
          const end = Math.min(start + PAGES_PER_REQUEST, entry.pageCount);
          parts.push(getResult(pages.getAll(IDBKeyRange.bound([entry.id, start], [entry.id, end], false, true))));
        }
        const found = (await Promise.all(parts)).flat();
        const isWhole = found.length === entry.pageCount && found.every((page) => page.length === PAGE_SIZE);
        return { ...entry, pages: isWhole ? found : undefined };
      }),
    );
  }

  /**
   * Brings storage up to date with the files in one transaction. What is written is their state at the call; everything
   * not yet confirmed is written again, so that an earlier save may fail without harm to a later one.
   */
  async save(files: PagedFile[]): Promise<void> {
    if (this.owner === undefined) {
      throw new NotOwnerError();
    }
    const transaction = this.connection.transaction([FILES, PAGES, OWNERS], 'readwrite', { durability: 'strict' });
    const changes = files.map((file) => file.changes);
    try {
      // Fails, and the transaction with it, when a new owner has taken this number.
      transaction.objectStore(OWNERS).add(true, this.owner + 1);
      transaction.objectStore(OWNERS).delete(this.owner + 1);
      for (const file of files) {
        putFile(file, transaction.objectStore(FILES), transaction.objectStore(PAGES));
      }
    } catch (error) {
      // Otherwise the part that was accepted would be stored.
      transaction.abort();
      throw error;
    }
    // Without waiting for the answers: the page may be closing.
    transaction.commit();
    await getEnd(transaction);
    files.forEach((file, index) => {
      file.markSaved(changes[index] ?? 0);
    });
  }

  close(): void {
    this.connection.close();
  }
}

function putFile(file: PagedFile, entries: IDBObjectStore, pages: IDBObjectStore): void {
  const { id, name, state } = file;
  if (state === 'deleted') {
    entries.delete(id);
    pages.delete(IDBKeyRange.bound([id], [id, []]));
    return;
  }
  const isLive = state === 'live';
  const pageCount = isLive ? file.pages.length : file.storedPages;
  entries.put({ id, name, pageCount, keptAside: !isLive } satisfies FileEntry, id);
  if (file.storedPages > pageCount) {
    pages.delete(IDBKeyRange.bound([id, pageCount], [id, []]));
  }
  file.storedPages = pageCount;
  for (const number of file.unsaved.keys()) {
    pages.put(file.pages[number], [id, number]);
  }
}

function getResult<Result>(request: IDBRequest<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

function getEnd(transaction: IDBTransaction): Promise<void> {
  return new Promise((resolve, reject) => {
    transaction.oncomplete = () => resolve();
    transaction.onabort = () =>
      reject(
        transaction.error?.name === 'ConstraintError'
          ? new NotOwnerError()
          : (transaction.error ?? new Error('The browser gave up saving')),
      );
  });
}
