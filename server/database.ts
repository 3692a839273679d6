import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import Database from 'better-sqlite3';

export type ServerDatabase = Database.Database;

/** Each entry runs once, in this order. Add new ones at the end; never change one that has run somewhere. */
const MIGRATIONS = [
  'CREATE TABLE anonymous_sign_in (token_hash TEXT PRIMARY KEY, expires_at INTEGER NOT NULL)',
  `CREATE TABLE account (
     id TEXT PRIMARY KEY,
     email TEXT NOT NULL UNIQUE COLLATE NOCASE,
     password_hash TEXT,
     created_at INTEGER NOT NULL
   ) WITHOUT ROWID;
   CREATE TABLE session (
     token_hash TEXT PRIMARY KEY,
     user_id TEXT NOT NULL REFERENCES account (id) ON DELETE CASCADE,
     created_at INTEGER NOT NULL
   ) WITHOUT ROWID;
   CREATE INDEX session_user ON session (user_id)`,
  `CREATE TABLE diagnostics_log (
     path TEXT PRIMARY KEY,
     owner_hash TEXT NOT NULL,
     bytes INTEGER NOT NULL
   ) WITHOUT ROWID`,
  `CREATE TABLE attempt (
     subject TEXT PRIMARY KEY,
     count INTEGER NOT NULL,
     started_at INTEGER NOT NULL
   ) WITHOUT ROWID`,
];

export function openDatabase(dataFolder: string): ServerDatabase {
  const database = openFile(dataFolder);
  database.transaction(() => {
    const done = database.pragma('user_version', { simple: true }) as number;
    for (const migration of MIGRATIONS.slice(done)) {
      database.exec(migration);
    }
    database.pragma(`user_version = ${Math.max(done, MIGRATIONS.length)}`);
  })();
  return database;
}

function openFile(dataFolder: string): ServerDatabase {
  try {
    mkdirSync(dataFolder, { recursive: true });
    const database = new Database(join(dataFolder, 'server.sqlite'));
    database.pragma('journal_mode = WAL');
    return database;
  } catch (error) {
    throw new Error(`The data folder ${dataFolder} cannot be used. ${error}`, { cause: error });
  }
}
