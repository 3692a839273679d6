import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { replaceService } from '../platform/service';
import { sqlite } from '../platform/sqlite';
import { createNodeSqlite } from '../platform/sqliteNode';
import { initRealm, resetRealm, TripDAO, UserDAO } from './userDatabase';

test('a log that lost trips asks the server for everything again', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'rescued-'));
  replaceService(sqlite, createNodeSqlite(folder));
  initRealm('anna');
  const user = { email: 'a@example.com', name: 'Anna', countryId: 'DK', authToken: 'token' };
  UserDAO().update({ ...user, id: 'anna', lastSync: 'latest' });
  TripDAO().updateAll(
    Array.from({ length: 300 }, (_, id) => ({ id: `trip-${id}`, comment: 'x'.repeat(200) }) as never),
  );
  resetRealm();

  const path = join(folder, readdirSync(folder).find((name) => name.startsWith('jorvela.realm.anna')) as string);
  const content = readFileSync(path);
  const pageSize = content.readUInt16BE(16);
  const start = Math.floor(content.indexOf('x'.repeat(200), content.length / 2) / pageSize) * pageSize;
  writeFileSync(path, content.fill(0, start, start + pageSize));

  initRealm('anna');
  expect(
    TripDAO()
      .getAll()
      .map(({ comment }) => comment).length,
  ).toBeGreaterThan(250);
  await expect.poll(() => UserDAO().get('anna')?.lastSync).toBeNull();
  resetRealm();
  rmSync(folder, { recursive: true });
});
