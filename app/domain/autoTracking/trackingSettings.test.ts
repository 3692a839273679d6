import { beforeEach, expect, it } from 'vitest';
import { AutoTrackingState } from '../../database/schemas/appInstallation';
import { AppInstallationDAO, ChangeDAO, initRealm, TrackingSettingDAO } from '../../database/userDatabase';
import {
  ensureAutoTrackingRealmEntriesExist,
  getAutoTrackingSettings,
  isAutoTrackingEnabled,
  isBeaconTrackingEnabled,
} from './trackingSettings';

beforeEach(() => {
  initRealm('anna');
  ensureAutoTrackingRealmEntriesExist();
  ensureAutoTrackingRealmEntriesExist();
});

it('creates the settings of both methods, and notes them for the server', () => {
  expect(
    TrackingSettingDAO()
      .getAll()
      .map(({ trackingMethod }) => trackingMethod),
  ).toEqual(['motion', 'beacon']);
  expect(ChangeDAO().getAll()).toHaveLength(2);
  expect(isAutoTrackingEnabled()).toBe(false);
});

it('uses the settings for beacons if both methods are chosen', () => {
  const [motion, beacon] = TrackingSettingDAO().getAll();
  if (!motion || !beacon) {
    throw new Error('The settings are not stored');
  }
  TrackingSettingDAO().setValue(motion, 'isActive', true);
  TrackingSettingDAO().setValue(beacon, 'isActive', true);
  TrackingSettingDAO().setValue(beacon, 'categorisationStrategy', 'business');
  expect(getAutoTrackingSettings()).toMatchObject({
    motionTrackingEnabled: true,
    beaconTrackingEnabled: true,
    tripTypeSelectionStrategy: 'business',
  });
  expect(isBeaconTrackingEnabled()).toBe(false);
  AppInstallationDAO().update({
    id: 'phone',
    uniqueDeviceId: 'phone',
    latestLaunchAt: new Date(),
    autoTrackingState: AutoTrackingState.PAUSED,
  });
  expect(isBeaconTrackingEnabled()).toBe(true);
});
