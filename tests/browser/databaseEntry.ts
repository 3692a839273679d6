import { sqlite } from '../../app/platform/sqlite';
import type { SqliteDatabase, StorageProblem } from '../../app/platform/sqlite.types';

/* What the journeys of the database do inside a tab. */

/** The names of all problems so far, in their order. */
export const problems: string[] = [];
let database: SqliteDatabase;

sqlite().onProblem((problem: StorageProblem) => {
  problems.push(problem.kind);
});

export function getProblems(): string[] {
  return problems;
}

/** Opens the log, in which each step adds one row and gives every account the number of the step. */
export async function openLog(): Promise<void> {
  await sqlite().initialize();
  database = sqlite().open('log');
  database.exec(`
    CREATE TABLE IF NOT EXISTS step (number INTEGER PRIMARY KEY, text TEXT);
    CREATE TABLE IF NOT EXISTS account (id INTEGER PRIMARY KEY, step INTEGER, filling TEXT);
    INSERT OR IGNORE INTO account
      WITH RECURSIVE ids (id) AS (SELECT 1 UNION ALL SELECT id + 1 FROM ids WHERE id < 200)
      SELECT id, 0, hex(zeroblob(500)) FROM ids;
  `);
}

/** Takes one step in one transaction that changes pages all over the file. */
export function takeStep(): number {
  const step = getLastStep() + 1;
  database.exec('BEGIN');
  database.prepare('INSERT INTO step VALUES (?, ?)').run(step, 'x'.repeat(2000));
  database.prepare('UPDATE account SET step = ?').run(step);
  database.exec('COMMIT');
  return step;
}

export function getLastStep(): number {
  return Number(database.prepare('SELECT coalesce(max(number), 0) FROM step').get()?.[0]);
}

/** Takes steps until the tab dies; `report` hears of each that is in storage for certain. */
export async function takeStepsForever(): Promise<void> {
  const { report } = globalThis as unknown as { report(step: number): Promise<void> };
  for (;;) {
    const saved = takeStep();
    takeStep();
    await sqlite().flush();
    takeStep();
    void report(saved);
  }
}

export async function flush(): Promise<void> {
  await sqlite().flush();
}

/** What is wrong with the file: a step that is there in part, or damage that SQLite finds. */
export function findFaults(): string[] {
  const steps = database.prepare('SELECT DISTINCT step FROM account').all().flat();
  const count = database.prepare('SELECT count(*) FROM step').get()?.[0];
  const faults = database.prepare('PRAGMA integrity_check').all().flat().map(String);
  if (steps.length !== 1 || steps[0] !== getLastStep() || count !== getLastStep()) {
    faults.push(`accounts at ${steps}, ${count} steps, last ${getLastStep()}`);
  }
  return faults.filter((fault) => fault !== 'ok');
}

/** Spoils the last stored file as a failing disk might, before this tab reads it. */
export async function spoilStorage(fault: 'damaged header' | 'missing page'): Promise<void> {
  await changePages(async (pages) => {
    const keys = (await getResult(pages.getAllKeys())) as [file: number, page: number][];
    const last = keys.at(-1) ?? [0, 0];
    if (fault === 'missing page') {
      pages.delete(last);
    } else {
      pages.put(new Uint8Array(8192).fill(7), [last[0], 0]);
    }
  });
}

export function countStoredPages(): Promise<number> {
  return changePages((pages) => getResult(pages.count()));
}

async function changePages<Result>(change: (pages: IDBObjectStore) => Promise<Result>): Promise<Result> {
  const connection = await getResult(indexedDB.open('jorvela.files'));
  const transaction = connection.transaction('pages', 'readwrite');
  const result = await change(transaction.objectStore('pages'));
  await new Promise((resolve) => {
    transaction.oncomplete = resolve;
  });
  connection.close();
  return result;
}

function getResult<Result>(request: IDBRequest<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}
