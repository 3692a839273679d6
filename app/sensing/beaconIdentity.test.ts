import { beforeEach, expect, it } from 'vitest';
import { initRealm, UserDAO } from '../database/userDatabase';
import { UserState } from '../database/userState';
import { errorReporter } from '../platform/errorReporter';
import { http } from '../platform/http';
import { replaceService } from '../platform/service';
import { fetchMissingBeaconData } from './beaconIdentity';

let requests: string[];
let answer: () => Response;

beforeEach(() => {
  requests = [];
  answer = () => Response.json({ device: { alias: 'a&b', major: 5, minor: 12 } });
  replaceService(http, {
    async fetch(url, request) {
      expect(new Headers(request?.headers).get('Authorization')).toBe('anna:token');
      requests.push(decodeURIComponent(url.replace(/^.*find_by/, '')));
      return answer();
    },
  });
  UserState.set({ userId: 'anna' });
  initRealm('anna');
  UserDAO().update({ id: 'anna', email: '', name: '', countryId: 'DK', authToken: 'token' });
});

it('adds missing beacon data from the server, with one request for each beacon', async () => {
  const beacons = [{ uniqueId: 'a&b', major: 5 }, { uniqueId: 'a&b' }, { major: 5, minor: 12 }, { rssi: -1 }];
  for (const beacon of beacons) {
    await fetchMissingBeaconData(beacon);
  }
  const complete = { uniqueId: 'a&b', major: 5, minor: 12 };
  expect(beacons).toEqual([complete, complete, complete, { rssi: -1 }]);
  expect(requests).toEqual(['?q[alias_eq]=a&b', '?q[major_eq]=5&q[minor_eq]=12']);
});

it.each<[string, () => Response]>([
  ['device API error', () => new Response(null, { status: 404 })],
  ['device API returned no json data', () => Response.json(null)],
  ['unknown device from registerDevice', () => Response.json({})],
])('leaves a beacon unchanged if the server does not know its data, and reports "%s"', async (message, response) => {
  answer = response;
  const beacon = { uniqueId: 'x' };
  await fetchMissingBeaconData(beacon);
  expect(beacon).toEqual({ uniqueId: 'x' });
  expect(errorReporter().getLatestEvents()[0]?.message).toBe(message);
});
