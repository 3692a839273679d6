import { createRequire } from 'node:module';

/** Where the bundler gives the app an address, Node reads the file itself. */
export default createRequire(import.meta.url).resolve('@sqlite.org/sqlite-wasm/sqlite3.wasm');
