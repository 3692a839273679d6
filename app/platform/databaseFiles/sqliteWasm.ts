import init, { type Sqlite3Static } from '@sqlite.org/sqlite-wasm';
import { SqliteMemory } from './sqliteMemory';
import type { PagedFile } from './sqlitePagedFile';
import { registerPagedFiles } from './sqliteVfs';
import { WasmDatabase } from './sqliteWasmDatabase';

export type OpenDatabase = (file: PagedFile, onClose: () => void) => WasmDatabase;

/** `wasmUrl` is where the bundler has put the WebAssembly module. Gives the function that opens a file. */
export async function loadSqliteWasm(wasmUrl: string): Promise<OpenDatabase> {
  // The published type leaves out the options.
  const load = init as (options: { locateFile: () => string }) => Promise<Sqlite3Static>;
  // The library's own use of the browser's key-value storage, which Jorvela does without, fails where that is blocked.
  Object.assign(globalThis, { sqlite3ApiConfig: { disable: { vfs: { kvvfs: true } } } });
  const sqlite3 = await load({ locateFile: () => wasmUrl });
  const memory = new SqliteMemory(sqlite3.wasm);
  const withFile = registerPagedFiles(sqlite3);
  return (file, onClose) => withFile(file, (vfsName) => new WasmDatabase(memory, file.name, vfsName, onClose));
}
