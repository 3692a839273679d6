import { join } from 'node:path';
import Database from 'better-sqlite3';
import { expect, test, vi } from 'vitest';
import { saveChanges } from '../../app/database/changeLog';
import { LocationDAO, TripDAO } from '../../app/database/userDatabase';
import { Phone } from '../../server/testing/phone';
import { runTestServer } from '../../server/testing/testServer';
import { AppPhone, Connection } from './testing/appPhone';

vi.setConfig({ testTimeout: 30_000 });

const server = runTestServer();

test('if a phone was offline for months, its trips bring back the places that were erased meanwhile', async () => {
  const client = await new Phone(server).signUp();
  const credentials = client.credentials ?? { userId: '', authenticationToken: '' };
  const readNames = async () =>
    (await client.copy().sync()).data
      .filter(({ type }) => type === 'location')
      .map(({ id, attributes }) => [id, attributes.name, Boolean(attributes.deletedAt)])
      .sort();
  /** The server erases what was deleted long ago when it starts. */
  const restartMonthsLater = async () => {
    await server.restart(() => {
      const database = new Database(join(server.folder, 'data/server.sqlite'));
      database.exec(`UPDATE record SET attributes = json_set(attributes, '$.deletedAt', '2024-01-01T00:00:00.000Z')
        WHERE json_extract(attributes, '$.deletedAt') IS NOT NULL`);
      database.close();
    });
    await vi.waitFor(async () => expect(await readNames()).toContainEqual(['shop', undefined, true]), 5000);
  };

  const phone = new AppPhone(server);
  await phone.startFor(credentials);
  const place = { countryId: 'DK', address: 'Vestergade 1', lat: 55.6711, lon: 12.5 };
  for (const id of ['clinic', 'shop']) {
    LocationDAO().update({ ...place, id, name: id });
    saveChanges('Location', id);
  }
  await new Connection(server).sync(credentials);
  const deletion = { deletedAt: new Date(), updated: new Date() };
  await client.sync(['clinic', 'shop'].map((id) => ({ id, type: 'location', attributes: deletion })));
  await restartMonthsLater();
  expect(await readNames()).toEqual([
    ['clinic', undefined, true],
    ['shop', undefined, true],
  ]);

  await phone.startFor(credentials);
  LocationDAO().update({ id: 'clinic', name: 'Doctor' });
  saveChanges('Location', 'clinic', ['name']);
  TripDAO().update({
    id: 'visit',
    startAt: new Date(),
    stopAt: new Date(),
    distance: 42_000,
    stopLocationId: 'clinic',
  });
  saveChanges('Trip', 'visit');
  await new Connection(server).sync(credentials);
  expect(LocationDAO().get('clinic')).toMatchObject({ ...place, name: 'Doctor', deletedAt: expect.any(Date) });
  await restartMonthsLater();
  expect(await readNames()).toEqual([
    ['clinic', 'Doctor', true],
    ['shop', undefined, true],
  ]);
  await new AppPhone(server).startFor(credentials);
  expect(LocationDAO().get('clinic')).toMatchObject(place);
  expect(LocationDAO().getAll()).toHaveLength(2);
  expect(LocationDAO().getAllActive()).toHaveLength(0);
});
