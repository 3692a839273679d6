import type { FileSystem } from './fileSystem.types';
import { defineService } from './service';

/** A part of a file's text, in the order in which the parts were written. */
interface Part {
  path: string;
  text: string;
}

/** Keeps files in the browser's IndexedDB, as parts, so that adding to a long file does not write it anew. */
export const fileSystem = defineService<FileSystem>(() => {
  let opened: Promise<IDBDatabase> | undefined;

  async function open(): Promise<IDBDatabase> {
    opened ??= openDatabase(() => {
      opened = undefined;
    });
    try {
      return await opened;
    } catch (error) {
      opened = undefined;
      throw error;
    }
  }

  /** Runs `work` as one transaction and resolves with what its last request answered. */
  async function run<T>(mode: IDBTransactionMode, work: (parts: IDBObjectStore) => IDBRequest<T>): Promise<T> {
    const transaction = (await open()).transaction('parts', mode);
    return new Promise((resolve, reject) => {
      const request = work(transaction.objectStore('parts'));
      transaction.oncomplete = () => resolve(request.result);
      transaction.onabort = () => reject(transaction.error ?? new Error('The browser refused to store a file'));
    });
  }

  return {
    documentsFolder: 'documents',
    temporaryFolder: 'temporary',
    exists: async (path) => (await run('readonly', (parts) => parts.index('path').count(path))) > 0,
    async readText(path) {
      const found: Part[] = await run('readonly', (parts) => parts.index('path').getAll(path));
      if (found.length === 0) {
        throw new Error(`There is no file "${path}"`);
      }
      return found.map((part) => part.text).join('');
    },
    async writeText(path, text) {
      await run('readwrite', (parts) => {
        deleteParts(parts, path);
        return parts.add({ path, text });
      });
    },
    async appendText(path, text) {
      await run('readwrite', (parts) => parts.add({ path, text }));
    },
    async delete(path) {
      await run('readwrite', (parts) => deleteParts(parts, path));
    },
    async list(folder) {
      const names: string[] = [];
      await run('readonly', (parts) => {
        const inFolder = IDBKeyRange.bound(`${folder}/`, `${folder}/\uffff`);
        const files = parts.index('path').openKeyCursor(inFolder, 'nextunique');
        files.onsuccess = () => {
          if (files.result) {
            names.push(String(files.result.key).slice(folder.length + 1));
            files.result.continue();
          }
        };
        return files;
      });
      return names;
    },
  };
});

/** The browser may close the database at any time, as when a person clears the site's data. */
function openDatabase(onClose: () => void): Promise<IDBDatabase> {
  return new Promise((resolve, reject) => {
    const request = indexedDB.open('jorvela-files', 1);
    request.onupgradeneeded = () => {
      request.result.createObjectStore('parts', { autoIncrement: true }).createIndex('path', 'path');
    };
    request.onsuccess = () => {
      request.result.onclose = onClose;
      resolve(request.result);
    };
    request.onerror = () => reject(request.error);
  });
}

function deleteParts(parts: IDBObjectStore, path: string): IDBRequest<IDBValidKey[]> {
  const keys = parts.index('path').getAllKeys(path);
  keys.onsuccess = () => {
    for (const key of keys.result) {
      parts.delete(key);
    }
  };
  return keys;
}
