import { beforeEach, describe, expect, it } from 'vitest';
import { saveChanges } from '../database/changeLog';
import { initRealm, TripDAO } from '../database/userDatabase';
import { UserState } from '../database/userState';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { answerQueries } from '../platform/testing/serverAnswers';
import { initializeFeatures, resetFeatures } from '../rollout/featureFlags';
import { isTripSynced } from './sendTrip';
import { shouldShowExtensionView } from './tripExtension';

const STOP = { lat: 55.7, lon: 12.5 };
/** Degrees of latitude in a metre, a little more: distances are cut to whole metres. */
const METRE = 1 / 111194.9 + 1e-11;
const away = (metres: number) => ({ ...STOP, lat: STOP.lat + metres * METRE });

const RECORDED = { routeOrigin: 'android_gps', startLat: 55.6, startLon: 12.5, stopLat: STOP.lat, stopLon: STOP.lon };

beforeEach(async () => {
  await keyValueStorage.initialize();
  UserState.set({ userId: 'ann' });
  initRealm('ann');
  answerQueries(() => ({ featureFlips: [{ featureName: 'trip_extension', isEnabled: true }] }));
  await initializeFeatures();
});

describe('a longer way is offered', () => {
  it.each<[string, object, number | undefined, boolean]>([
    ['for a place beyond 400 m', {}, 401, true],
    ['not for a nearer one', {}, 400, false],
    ['not for a trip entered by hand', { routeOrigin: 'directions_service' }, 401, false],
    ['not without the other end', { startLat: null }, 401, false],
    ['always for an extended end', { routeOrigin: 'directions_service', extensionVariant: 'extension_stop' }, undefined, true], // biome-ignore format: one row
    ['not for the other end of an extended trip', { extensionVariant: 'extension_start' }, undefined, false],
  ])('%s', (_, attributes, metres, expected) => {
    TripDAO().update({ id: 'trip', ...RECORDED, ...attributes });
    expect(shouldShowExtensionView('trip', false, false, metres ? away(metres) : undefined)).toBe(expected);
  });

  it('neither while the trip is recorded nor where the feature is off', () => {
    TripDAO().update({ id: 'trip', ...RECORDED });
    expect(shouldShowExtensionView('trip', false, true, away(500))).toBe(false);
    resetFeatures();
    expect(shouldShowExtensionView('trip', false, false, away(500))).toBe(false);
  });
});

it('a finished trip counts as synced once nothing of it waits', () => {
  const trip = { id: 'trip', stopAt: new Date() };
  expect([isTripSynced(trip), isTripSynced({ ...trip, stopAt: null })]).toEqual([true, false]);
  saveChanges('Trip', 'other');
  expect(isTripSynced(trip)).toBe(true);
  saveChanges('Trip', 'trip', ['comment']);
  expect(isTripSynced(trip)).toBe(false);
});
