import { existsSync, mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import type { ModuleTable } from './modules';
import { SharedObject } from './sharedObject';

class FileSystemPath extends SharedObject {
  private readonly path: string;

  constructor(uri: string) {
    super();
    this.path = fileURLToPath(uri);
  }

  get uri(): string {
    return pathToFileURL(this.path).href;
  }

  get exists(): boolean {
    return existsSync(this.path);
  }

  validatePath(): void {}
}

/** Follows expo-file-system/android/.../FileSystemModule.kt, without what reads and writes: journeys keep no files. */
export const fileSystem: ModuleTable = {
  FileSystem: ({ phone }) => {
    const getFolder = (name: string) => {
      const folder = join(phone.folder, name);
      mkdirSync(folder, { recursive: true });
      return `${pathToFileURL(folder).href}/`;
    };
    return {
      documentDirectory: getFolder('files'),
      cacheDirectory: getFolder('cache'),
      FileSystemFile: class extends FileSystemPath {},
      FileSystemDirectory: class extends FileSystemPath {},
    };
  },
};
