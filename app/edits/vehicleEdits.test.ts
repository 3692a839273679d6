import { beforeEach, expect, it, vi } from 'vitest';
import { saveAutoTrackingMethod } from '../autotracking/saveTrackingSettings';
import { getAutoTrackingMethod } from '../database/autoTrackingSettings';
import { DeviceDAO, initRealm, UserDAO, VehicleDAO } from '../database/userDatabase';
import { UserState } from '../database/userState';
import { ensureAutoTrackingRealmEntriesExist } from '../domain/autoTracking/trackingSettings';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { applicationStore } from '../launch/applicationStore';
import { archiveVehicle, restoreVehicle } from './vehicleEdits';

const BEACON = { alias: 'kTx9', proximity: '', major: 7, minor: 9, firstSeenAt: new Date() };
const dispatch = applicationStore().dispatch as unknown as (thunk: ReturnType<typeof archiveVehicle>) => Promise<void>;
const getBeacons = () =>
  DeviceDAO()
    .getAllActive()
    .map(({ id }) => id);

beforeEach(async () => {
  await keyValueStorage.initialize();
  initRealm('ann');
  UserState.set({ userId: 'ann' });
  UserDAO().update({ id: 'ann', email: 'a@b.c', name: 'Ann', countryId: 'DK', authToken: 'secret' });
  ensureAutoTrackingRealmEntriesExist();
  VehicleDAO().update({ id: 'van', name: 'Van', countryId: 'DK', vehicleTypeId: 1 });
  DeviceDAO().update({ ...BEACON, id: 'old', vehicleId: 'van' });
  saveAutoTrackingMethod('beacon');
  await dispatch(archiveVehicle('van'));
  await vi.waitFor(() => expect(getAutoTrackingMethod()).toBe('none'));
});

it('gives a vehicle its beacon back, which notices drives again', async () => {
  expect(getBeacons()).toEqual([]);
  await dispatch(restoreVehicle('van'));
  expect([getBeacons(), getAutoTrackingMethod()]).toEqual([['old'], 'beacon']);
});

it('leaves a beacon where it lies by now, and another way of tracking on', async () => {
  DeviceDAO().update({ ...BEACON, id: 'new', vehicleId: 'car' });
  saveAutoTrackingMethod('motion');
  await dispatch(restoreVehicle('van'));
  expect([getBeacons(), getAutoTrackingMethod()]).toEqual([['new'], 'motion']);
});
