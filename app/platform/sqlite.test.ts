import 'fake-indexeddb/auto';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { IDBFactory } from 'fake-indexeddb';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { Sqlite } from './sqlite.types';
import { createBrowserSqlite } from './sqlite.web';
import { createNodeSqlite } from './sqliteNode';

/** Drivers that keep their files for the next one of their kind, as after a restart; memory alone does not. */
const drivers: [name: string, start: () => Sqlite][] = [
  ['Node, in memory', () => memory],
  ['Node, in a folder', () => createNodeSqlite(folder)],
  ['browser', () => createBrowserSqlite()],
];

let folder = '';
let memory: Sqlite;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'sqlite-'));
  memory = createNodeSqlite();
  vi.stubGlobal('indexedDB', new IDBFactory());
  vi.stubGlobal('document', new EventTarget());
  vi.stubGlobal('window', new EventTarget());
  vi.stubGlobal('navigator', { locks: { request: async (_name: string, hold: () => void) => hold() } });
});

afterEach(() => {
  vi.unstubAllGlobals();
  rmSync(folder, { recursive: true });
});

describe.each(drivers)('SQLite: %s', (_name, start) => {
  let sqlite: Sqlite;

  beforeEach(async () => {
    sqlite = start();
    await sqlite.initialize();
  });

  test('values come back as they were', () => {
    const database = sqlite.open('log');
    database.exec('CREATE TABLE item (id INTEGER PRIMARY KEY, value)');
    const values = [
      null,
      0,
      -7,
      1.5,
      2 ** 31,
      1_700_000_000_123,
      Number.MAX_SAFE_INTEGER,
      1e300,
      '',
      'Århus 🚗 \u0000 end',
      '\ufeffmark',
      'long '.repeat(20_000),
      new Uint8Array([0, 255, 7]),
      new Uint8Array(0),
    ];
    const insert = database.prepare('INSERT INTO item (value) VALUES (?)');
    for (const value of values) {
      insert.run(value);
    }
    const rows = database.prepare('SELECT value FROM item ORDER BY id').all();
    expect(rows.map(([value]) => (value instanceof Uint8Array ? new Uint8Array(value) : value))).toEqual(values);
    expect(database.prepare('SELECT value FROM item WHERE id = ?').get(4)).toEqual([1.5]);
    expect(database.prepare('SELECT value FROM item WHERE id = ?').get(99)).toBeUndefined();
  });
});
