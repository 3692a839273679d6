import { beforeEach, expect, it } from 'vitest';
import { saveAutoTrackingSettings } from '../autotracking/saveTrackingSettings';
import { TrackingState } from '../database/trackingState';
import { LocationInvalidType, START_TYPE, type StartType } from '../database/tripCodes';
import { DeviceDAO, LocationDAO, OrganisationDAO, TripDAO, VehicleDAO } from '../database/userDatabase';
import { getAutoTrackingSettings } from '../domain/autoTracking/trackingSettings';
import { LogItemType } from '../foundation/logItem';
import { TestDriver } from './testing/testDriver';
import { createTrip } from './tripCreation';

let driver: TestDriver;

beforeEach(async () => {
  driver = new TestDriver('motion');
  await driver.signIn();
  const vehicle = { name: '', countryId: 'DK', vehicleTypeId: 1 };
  VehicleDAO().updateAll(['van', 'bike'].map((id) => ({ id, ...vehicle })));
  VehicleDAO().update({ id: 'sold', ...vehicle, archivedAt: new Date(0) });
  OrganisationDAO().updateAll(['shop', 'office'].map((id) => ({ id, name: id })));
});

const { MANUAL, MOTION, DEVICE } = START_TYPE;

it.each<[string, StartType, chosen: string, beacon: string | undefined, vehicleId: string, organisationId: string]>([
  ['that the person chose', MANUAL, 'van', undefined, 'van', 'shop'],
  ['that is in use, for an archived one', MANUAL, 'sold', undefined, 'car', 'shop'],
  ['of the settings', MOTION, 'van', undefined, 'bike', 'office'],
  ['of the beacon', DEVICE, 'van', 'van', 'van', 'office'],
  ['that is in use, for one that left its beacon', DEVICE, 'van', 'sold', 'car', 'office'],
])('gives a trip the vehicle %s', (_case, startType, chosen, beacon, vehicleId, organisationId) => {
  saveAutoTrackingSettings({ ...getAutoTrackingSettings(), vehicleId: 'bike', organisationId: 'office' });
  TrackingState.set({ startingVehicleId: chosen });
  if (beacon) {
    DeviceDAO().update({ id: 'beacon 1', vehicleId: beacon });
  }
  createTrip([driver.createLocation(0)], beacon && 'beacon 1', startType);
  expect(driver.getTrip().toJSON()).toMatchObject({ vehicleId, organisationId, startedBy: startType });
});

it.each<[string, hours: number, place: string]>([
  ['where the vehicle was left', 23, 'garage'],
  ['at the nearest place after a day', 25, 'door'],
])('begins a trip %s', (_case, hours, place) => {
  const at = (metres: number) => {
    const { latitude: lat, longitude: lon } = driver.getPlace(metres);
    return { lat, lon, countryId: 'DK' };
  };
  LocationDAO().updateAll([
    { id: 'garage', ...at(350) },
    { id: 'door', ...at(50) },
  ]);
  const stopAt = new Date(driver.time.now() - hours * 3_600_000);
  TripDAO().update({ id: 'last', vehicleId: 'car', stopAt, stopLocationId: 'garage', routeOrigin: 'ios_gps' });
  TrackingState.set({ startingVehicleId: 'car' });
  createTrip([driver.createLocation(0)], undefined, MANUAL);
  expect(driver.getTrip().startLocationId).toBe(place);
});

it('begins with what was recorded since the drive began, and tells of the phone', async () => {
  const before = driver.createLocation(-100);
  const vague = driver.createLocation(0, { accuracy: 100 });
  expect(createTrip([], undefined, MOTION)).toBeUndefined();
  createTrip([vague, driver.createLocation(100)], undefined, MOTION, false, [before]);
  const { route, startAt, startLat } = driver.getTrip();
  expect(route.map(({ invalid }) => invalid)).toEqual([
    LocationInvalidType.BEFORE_TRIP_START,
    LocationInvalidType.ACCURACY_TOO_LOW,
    null,
  ]);
  expect([startAt, startLat]).toEqual([new Date(vague.timestamp), vague.coords.latitude]);
  expect(route[0]?.note).toBe('in_vehicle (100%)');
  await driver.time.advance(1);
  expect(driver.getLog()).toEqual([LogItemType.META_DATA]);
});
