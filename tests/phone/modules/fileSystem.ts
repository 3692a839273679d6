import {
  appendFileSync,
  closeSync,
  existsSync,
  mkdirSync,
  openSync,
  readdirSync,
  readFileSync,
  readSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import type { ModuleTable } from './modules';
import { SharedObject } from './sharedObject';

class FileSystemPath extends SharedObject {
  private path: string;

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

  delete(): void {
    rmSync(this.path, { recursive: true });
  }

  rename(name: string): void {
    const target = join(dirname(this.path), name);
    renameSync(this.path, target);
    this.path = target;
  }

  protected getPath(): string {
    return this.path;
  }
}

class FileSystemFile extends FileSystemPath {
  async text(): Promise<string> {
    return readFileSync(this.getPath(), 'utf8');
  }

  write(content: string | Uint8Array, options?: { append?: boolean }): void {
    (options?.append ? appendFileSync : writeFileSync)(this.getPath(), content);
  }

  open(): FileSystemFileHandle {
    return new FileSystemFileHandle(this.getPath());
  }
}

class FileSystemFileHandle extends SharedObject {
  offset = 0;
  readonly size: number;
  private readonly descriptor: number;

  constructor(path: string) {
    super();
    this.descriptor = openSync(path, 'r');
    this.size = statSync(path).size;
  }

  readBytes(length: number): Uint8Array {
    const bytes = new Uint8Array(length);
    const read = readSync(this.descriptor, bytes, 0, length, this.offset);
    this.offset += read;
    return bytes.subarray(0, read);
  }

  close(): void {
    closeSync(this.descriptor);
  }
}

class FileSystemDirectory extends FileSystemPath {
  create(options?: { intermediates?: boolean; idempotent?: boolean }): void {
    if (!(options?.idempotent && this.exists)) {
      mkdirSync(this.getPath(), { recursive: options?.intermediates });
    }
  }

  listAsRecords(): object[] {
    return readdirSync(this.getPath(), { withFileTypes: true }).map((entry) => ({
      uri: pathToFileURL(join(this.getPath(), entry.name)).href,
      isDirectory: entry.isDirectory(),
    }));
  }
}

/** Follows expo-file-system/android/.../FileSystemModule.kt. */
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
      bundleDirectory: 'asset://',
      FileSystemFile,
      FileSystemFileHandle,
      FileSystemDirectory,
      FileSystemUploadTask: class extends SharedObject {},
      FileSystemDownloadTask: class extends SharedObject {},
      FileSystemWatcher: class extends SharedObject {},
    };
  },
};
