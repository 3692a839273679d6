import { beforeEach, expect, it } from 'vitest';
import { saveChanges } from '../../app/database/changeLog';
import { ChangeDAO, initRealm, LocationDAO } from '../../app/database/userDatabase';
import { UserState } from '../../app/database/userState';
import { delay } from '../../app/foundation/asyncHelpers';
import { http } from '../../app/platform/http';
import { replaceService } from '../../app/platform/service';
import { SyncModule } from '../../app/sync/syncModule';
import { trySync } from '../../app/sync/syncUtils';
import { Phone } from '../../server/testing/phone';
import { runTestServer } from '../../server/testing/testServer';
import { AppPhone } from './testing/appPhone';

const server = runTestServer();
let other: Phone;

beforeEach(async () => {
  other = await new Phone(server).signUp();
  await other.sync([{ id: 'home', type: 'location', attributes: { name: 'Home', countryId: 'DK' } }]);
  const { userId = '', authenticationToken = '' } = other.credentials ?? {};
  await new AppPhone(server).start();
  UserState.set({ userId });
  initRealm(userId);
  await SyncModule.initialSync(userId, authenticationToken);
});

function rename(name: string): void {
  LocationDAO().update({ id: 'home', name });
  saveChanges('Location', 'home', ['name']);
}

const getNames = async () => [
  LocationDAO().get('home')?.name,
  (await other.copy().sync()).data.find(({ id }) => id === 'home')?.attributes.name,
];

it.each([
  ['the other phone', 0, 'There'],
  ['this phone', 1, 'Here'],
])('if two phones edit a name during a sync, the later edit wins: that of %s', async (_case, secondsAgo, expected) => {
  const { fetch } = http();
  const restore = replaceService(http, {
    fetch: async (url, request) => {
      restore();
      rename('Here');
      await delay(10);
      const updated = new Date(Date.now() - secondsAgo * 1000).toISOString();
      await other.sync([{ id: 'home', type: 'location', attributes: { name: 'There', updated } }]);
      return fetch(url, request);
    },
  });
  await trySync();
  await trySync();
  expect(await getNames()).toEqual([expected, expected]);
});

it('a change that the server refuses stays on the phone until the user corrects it', async () => {
  rename('x'.repeat(10_001));
  await trySync();
  await trySync();
  expect(LocationDAO().get('home')?.name).toHaveLength(10_001);
  expect(ChangeDAO().getAllActive()).toHaveLength(1);
  rename('Short');
  await trySync();
  expect(await getNames()).toEqual(['Short', 'Short']);
  expect(ChangeDAO().getAllActive()).toHaveLength(0);
});
