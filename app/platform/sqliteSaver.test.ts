import { IDBObjectStore } from 'fake-indexeddb';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Sqlite, SqliteDatabase } from './sqlite.types';
import { createBrowserSqlite } from './sqlite.web';
import { stubBrowserStorage } from './testing/browserStorage';

beforeEach(stubBrowserStorage);

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

interface Tab {
  sqlite: Sqlite;
  log: SqliteDatabase;
  problems: string[];
}

async function openTab(): Promise<Tab> {
  const sqlite = createBrowserSqlite();
  const problems: string[] = [];
  sqlite.onProblem(({ kind }) => problems.push(kind));
  await sqlite.initialize();
  const log = sqlite.open('log');
  log.exec('CREATE TABLE IF NOT EXISTS trip (id INTEGER PRIMARY KEY, text)');
  await sqlite.flush();
  return { sqlite, log, problems };
}

/** Each trip fills more than a page. */
function addTrips({ log }: Tab, count: number): void {
  log.exec(`
    WITH RECURSIVE number (n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM number WHERE n < ${count})
    INSERT INTO trip (text) SELECT hex(zeroblob(5000)) FROM number
  `);
}

function countTrips({ log }: Tab): unknown {
  expect(log.prepare('PRAGMA integrity_check').get()).toEqual(['ok']);
  return log.prepare('SELECT count(*) FROM trip').get()?.[0];
}

test('a transaction that is still open does not reach storage, even when its pages left the cache', async () => {
  const tab = await openTab();
  addTrips(tab, 3);
  await tab.sqlite.flush();
  tab.log.exec('PRAGMA cache_size = 10; BEGIN; DELETE FROM trip WHERE id = 2');
  addTrips(tab, 100);
  await tab.sqlite.flush();
  expect(countTrips(await openTab())).toBe(3);
});

test('a transaction of which storage refuses a part is stored whole with the next one', async () => {
  const tab = await openTab();
  const put = IDBObjectStore.prototype.put;
  let calls = 0;
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (this: IDBObjectStore, value, key) {
    calls += 1;
    if (calls === 5) {
      throw new DOMException('No room', 'QuotaExceededError');
    }
    return put.call(this, value, key);
  });
  addTrips(tab, 10);
  await expect(tab.sqlite.flush()).rejects.toThrow('No room');
  expect(tab.problems).toEqual(['full']);
  addTrips(tab, 1);
  await tab.sqlite.flush();
  expect(tab.problems).toEqual(['full', 'solved']);
  expect(countTrips(await openTab())).toBe(11);
});

test('a tab that was replaced while it slept writes no more', async () => {
  const sleeping = await openTab();
  const next = await openTab();
  addTrips(next, 5);
  await next.sqlite.flush();
  addTrips(sleeping, 50);
  await expect(sleeping.sqlite.flush()).rejects.toThrow('Another tab');
  expect(sleeping.problems).toEqual(['openElsewhere']);
  expect(countTrips(await openTab())).toBe(5);
});

test('a storage that cannot be read is left as it is', async () => {
  const tab = await openTab();
  addTrips(tab, 5);
  await tab.sqlite.flush();

  const getAll = vi.spyOn(IDBObjectStore.prototype, 'getAll').mockImplementation(() => {
    throw new DOMException('Cannot be read', 'UnknownError');
  });
  const sqlite = createBrowserSqlite();
  const problems: string[] = [];
  await sqlite.initialize();
  sqlite.onProblem(({ kind }) => problems.push(kind));
  sqlite.open('log').exec('CREATE TABLE other (id)');
  getAll.mockRestore();
  await expect(sqlite.flush()).rejects.toThrow('could not be read');
  expect(new Set(problems)).toEqual(new Set(['blocked']));
  expect(countTrips(await openTab())).toBe(5);
});
