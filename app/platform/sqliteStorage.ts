import type { PagedFile, StoredSchema } from './sqlitePagedFile';
import { PAGE_SIZE, PageMemory } from './sqlitePageMemory';
import { sealPage, unsealPage } from './sqlitePageSum';
import { readSchema } from './sqliteSalvage';

/*
 * The database files as they lie in people's browsers, in IndexedDB:
 *   files:  file id -> FileEntry
 *   pages:  [file id, page number] -> the sealed page, or its bare bytes as former versions stored it
 *           [file id, 'schema'] -> StoredSchema
 *   owners: the numbers of the last tabs that might write; each new owner takes the next one
 */
const DATABASE = 'jorvela.files';
const FILES = 'files';
const PAGES = 'pages';
const OWNERS = 'owners';
const KEPT_OWNERS = 100;

/** The pages of a large file are asked for in parts, some at the same time: all at once would be in memory twice. */
const PAGES_PER_REQUEST = 64;
const REQUESTS = 4;
/** How many pages of the former form each save brings to the present one. */
const PAGES_TO_SEAL = 256;
const SCHEMA = 'schema';

interface FileEntry {
  id: number;
  name: string;
  pageCount: number;
  keptAside: boolean;
}

interface StoredPages {
  /** None when the file is kept aside. */
  pages: PageMemory;
  damagedPages: Set<number>;
  /** In their former form. */
  unsealedPages: Set<number>;
}

export interface StoredFile extends FileEntry, StoredPages {
  schema?: StoredSchema;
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
    const entries = transaction.objectStore(FILES);
    const pages = transaction.objectStore(PAGES);
    const [ids, values] = await Promise.all([getResult(entries.getAllKeys()), getResult(entries.getAll())]);
    const files = await Promise.all(
      ids.map(async (id, index) => {
        const schema = toSchema(await getResult(pages.get([id, SCHEMA] as IDBValidKey)));
        const entry = isEntry(values[index]) ? values[index] : await findEntry(pages, Number(id), schema);
        return entry && { ...entry, schema, ...(await loadPages(pages, entry)) };
      }),
    );
    return files.filter((file) => file !== undefined);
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
    const schemas = files.map(describeSchema);
    const sealed = files.map((file) => [...takeFirst(file.isChecked ? file.unsealedPages : [], PAGES_TO_SEAL)]);
    try {
      // Fails, and the transaction with it, when a new owner has taken this number.
      transaction.objectStore(OWNERS).add(true, this.owner + 1);
      transaction.objectStore(OWNERS).delete(this.owner + 1);
      const pages = transaction.objectStore(PAGES);
      for (const [index, file] of files.entries()) {
        putFile(file, transaction.objectStore(FILES), pages, sealed[index] ?? []);
        if (schemas[index] !== file.storedSchema) {
          pages.put(schemas[index], [file.id, SCHEMA]);
        }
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
      file.storedSchema = schemas[index];
      for (const number of sealed[index] ?? []) {
        file.unsealedPages.delete(number);
      }
    });
  }

  close(): void {
    this.connection.close();
  }
}

function putFile(file: PagedFile, entries: IDBObjectStore, pages: IDBObjectStore, unsealed: number[]): void {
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
    pages.delete(IDBKeyRange.bound([id, pageCount], [id, Number.POSITIVE_INFINITY]));
  }
  file.storedPages = pageCount;
  for (const number of new Set([...file.unsaved.keys(), ...unsealed])) {
    pages.put(sealPage(file.pages.get(number) as Uint8Array, number), [id, number]);
  }
}

/** The one that storage has, unless the tables changed since. */
function describeSchema(file: PagedFile): StoredSchema | undefined {
  const { name: fileName, schemaVersion: version, storedSchema } = file;
  const isStored = storedSchema?.version === version && storedSchema?.fileName === fileName;
  if (version === undefined || isStored || file.state !== 'live' || file.damagedPages.size > 0) {
    return storedSchema;
  }
  return { fileName, version, tables: readSchema(file.createSource()) };
}

function* takeFirst<Value>(values: Iterable<Value>, count: number): Iterable<Value> {
  let taken = 0;
  for (const value of values) {
    if (taken++ === count) {
      return;
    }
    yield value;
  }
}

async function loadPages(store: IDBObjectStore, { id, pageCount, keptAside }: FileEntry): Promise<StoredPages> {
  const pages = new PageMemory();
  const damagedPages = new Set<number>();
  const unsealedPages = new Set<number>();
  pages.length = keptAside ? 0 : pageCount;
  const take = (number: number, value: unknown) => {
    const isUnsealed = value instanceof Uint8Array && value.length === PAGE_SIZE;
    const bytes = isUnsealed ? value : unsealPage(value, number);
    if (bytes) {
      pages.get(number)?.set(bytes);
      damagedPages.delete(number);
    }
    if (isUnsealed) {
      unsealedPages.add(number);
    }
  };
  let next = 0;
  const loadParts = async () => {
    while (next < pages.length) {
      const start = next;
      const end = Math.min(start + PAGES_PER_REQUEST, pages.length);
      next = end;
      for (let number = start; number < end; number++) {
        damagedPages.add(number);
      }
      const range = IDBKeyRange.bound([id, start], [id, end], false, true);
      const values: unknown[] = await getResult(store.getAll(range));
      // The keys are asked for only when some are missing.
      const keys = values.length < end - start ? await getResult(store.getAllKeys(range)) : undefined;
      for (const [index, value] of values.entries()) {
        const key = keys?.[index] as [number, number] | undefined;
        take(key ? key[1] : start + index, value);
      }
    }
  };
  await Promise.all(Array.from({ length: REQUESTS }, loadParts));
  return { pages, damagedPages, unsealedPages };
}

function isEntry(value: unknown): value is FileEntry {
  const { id, name, pageCount } = (value ?? {}) as Partial<FileEntry>;
  return typeof name === 'string' && Number.isInteger(id) && Number.isInteger(pageCount);
}

function toSchema(value: unknown): StoredSchema | undefined {
  const schema = value as StoredSchema | undefined;
  return Array.isArray(schema?.tables) && typeof schema.fileName === 'string' ? schema : undefined;
}

/** What an entry that is damaged must have said. */
async function findEntry(pages: IDBObjectStore, id: number, schema?: StoredSchema): Promise<FileEntry | undefined> {
  const keys = await getResult(pages.getAllKeys(IDBKeyRange.bound([id, 0], [id, Number.POSITIVE_INFINITY])));
  const last = keys.at(-1) as [number, number] | undefined;
  return schema && last && { id, name: schema.fileName, pageCount: last[1] + 1, keptAside: false };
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
