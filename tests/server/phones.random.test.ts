import { expect, test, vi } from 'vitest';
import { saveChanges } from '../../app/database/changeLog';
import { createRandom } from '../../app/database/engine/testing/random';
import { ChangeDAO, initRealm, TripDAO, toArray, UserDAO } from '../../app/database/userDatabase';
import { UserState } from '../../app/database/userState';
import { clock } from '../../app/platform/clock';
import { http } from '../../app/platform/http';
import { replaceService } from '../../app/platform/service';
import { createUuid } from '../../app/platform/uuid';
import { SyncModule } from '../../app/sync/syncModule';
import type { Credentials } from '../../server/accounts/sessions';
import { Phone } from '../../server/testing/phone';
import { runTestServer } from '../../server/testing/testServer';
import { AppPhone } from './testing/appPhone';

vi.setConfig({ testTimeout: 60_000 });

const server = runTestServer();

type Outcome = 'answered' | 'not sent' | 'answer lost';

/** The app starts on this phone, as it does after a crash or a night. */
async function start(phone: AppPhone, { userId, authenticationToken }: Credentials, clockError = 0): Promise<void> {
  await phone.start();
  replaceService(clock, { ...clock(), currentTimeMillis: () => Date.now() + clockError });
  UserState.set({ userId });
  initRealm(userId);
  if (!UserDAO().get(userId)) {
    await SyncModule.initialSync(userId, authenticationToken);
  }
}

async function sync({ userId, authenticationToken }: Credentials, outcome: Outcome, during = () => {}): Promise<void> {
  replaceService(http, {
    fetch: async (url, request) => {
      const answer = outcome === 'not sent' ? undefined : fetch(url, request);
      during();
      if (!answer || outcome === 'answer lost') {
        await (await answer)?.text();
        throw new TypeError('Network request failed');
      }
      return answer;
    },
  });
  await SyncModule.synchronize(userId, authenticationToken);
}

const readTrips = () =>
  toArray(TripDAO().getAll())
    .map(({ id, comment, tripTypeId, deletedAt, route }) => [
      id,
      comment,
      tripTypeId,
      deletedAt?.getTime() ?? null,
      toArray(route).map(({ lat, lon }) => [lat, lon]),
    ])
    .sort((a, b) => `${a[0]}`.localeCompare(`${b[0]}`));

// Some failed once.
test.each([1, 2, 5, 47, 346])(
  'whatever happens on the way, phones and server end with the same log (seed %i)',
  async (seed) => {
    const random = createRandom(seed);
    const line = await new Phone(server).signUp();
    await line.ask('mutation { userUpdatePassword(input: { password: "secret" }) { user { id } } }');
    const secondLine = new Phone(server);
    await secondLine.enter('user/login', { email: 'ann@example.com', password: 'secret' });
    const [first, second] = [line, secondLine].map(({ credentials }) => credentials);
    if (!first || !second) {
      throw new Error('Nobody was signed in');
    }
    const phones = [
      { app: new AppPhone(server), credentials: first },
      { app: new AppPhone(server), credentials: second },
    ] as const;
    // In every other run one clock is wrong by some minutes.
    const clockErrors = [0, seed % 2 === 0 ? (random(21) - 10) * 60_000 : 0];
    let current = 0;
    /** By trip and attribute, the latest edit that each phone showed as saved. The last element is the latest of all. */
    const saved = new Map<string, { phone: number; value: unknown }[]>();
    const save = (id: string, name: string, value: unknown) => {
      const others = (saved.get(`${id} ${name}`) ?? []).filter(({ phone }) => phone !== current);
      saved.set(`${id} ${name}`, [...others, { phone: current, value }]);
    };

    const edit = () => {
      const trips = TripDAO().getAll();
      const trip = trips[random(trips.length + 1)];
      if (!trip) {
        const id = createUuid();
        const startAt = new Date(Date.UTC(2024, 2, 1 + random(28)));
        const route = Array.from({ length: random(4) }, (_, index) => ({ id: createUuid(), lat: 55 + index, lon: 12 }));
        const points = { startLat: 55, startLon: 12, stopLat: 56, stopLon: 12 };
        TripDAO().update({ id, startAt, stopAt: startAt, tripTypeId: 1, comment: 'new', route, ...points });
        saveChanges('Trip', id);
        save(id, 'comment', 'new');
        save(id, 'tripTypeId', 1);
        save(id, 'deletedAt', null);
        return;
      }
      const [name, value] = (
        [
          ['comment', random(3) === 0 ? null : `note ${random(9)}`],
          ['tripTypeId', 1 + random(4)],
          ['deletedAt', trip.deletedAt ? null : new Date()],
        ] as const
      )[random(3)] as ['comment', string | null];
      TripDAO().setValueAndChange(trip, name, value);
      save(trip.id, name, value);
    };

    for (let turn = 0; turn < 8; turn++) {
      current = random(2);
      const { app, credentials } = phones[current as 0 | 1];
      await start(app, credentials, clockErrors[current]);
      for (let step = random(6); step >= 0; step--) {
        if (random(3) > 0) {
          edit();
          // Two edits of one moment have no order.
          await new Promise((resolve) => setTimeout(resolve, 2));
        } else {
          const outcome = (['answered', 'answered', 'not sent', 'answer lost'] as const)[random(4)] as Outcome;
          await sync(credentials, outcome, () => random(3) === 0 && edit());
        }
      }
      if (random(4) === 0) {
        await server.restart();
      }
    }

    const logs: unknown[] = [];
    for (const { app, credentials } of [...phones, ...phones]) {
      await start(app, credentials);
      await sync(credentials, 'answered');
      expect(ChangeDAO().getAll()).toHaveLength(0);
      logs.push(readTrips());
    }
    expect(logs[3]).toEqual(logs[2]);
    await start(new AppPhone(server), first);
    expect(readTrips()).toEqual(logs[2]);
    for (const [key, edits] of saved) {
      const [id = '', name = ''] = key.split(' ');
      // With a wrong clock nobody can tell which of two phones was later.
      const possible = clockErrors[1] === 0 ? edits.slice(-1) : edits;
      expect(
        possible.map(({ value }) => value),
        key,
      ).toContainEqual(TripDAO().get(id)?.[name as 'comment']);
    }
  },
);
