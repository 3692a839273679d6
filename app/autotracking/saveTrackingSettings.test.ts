import { beforeEach, expect, it } from 'vitest';
import { getAutoTrackingMethod } from '../database/autoTrackingSettings';
import { ChangeDAO, initRealm, TrackingSettingDAO, UserDAO } from '../database/userDatabase';
import { UserState } from '../database/userState';
import { ensureAutoTrackingRealmEntriesExist, getAutoTrackingSettings } from '../domain/autoTracking/trackingSettings';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { areWorkHoursConfigured, saveAutoTrackingMethod, saveTrackingSettings } from './saveTrackingSettings';

beforeEach(async () => {
  await keyValueStorage.initialize();
  UserState.set({ userId: 'anna' });
  initRealm('anna');
  UserDAO().update({ id: 'anna', email: '', name: 'Anna', countryId: 'DK', authToken: '' });
  ensureAutoTrackingRealmEntriesExist();
});

it('leaves omitted values unchanged in the settings of both methods', () => {
  saveTrackingSettings('business', 'fixed_vehicle', 'car', 'fixed_organisation', 'office');
  saveTrackingSettings(undefined, 'previous_trip', 'car');
  saveAutoTrackingMethod('beacon');
  const common = {
    categorisationStrategy: 'business',
    vehicleStrategy: 'previous_trip',
    vehicleId: null,
    organisationStrategy: 'fixed_organisation',
    organisationId: 'office',
  };
  expect([...TrackingSettingDAO().getAll()]).toMatchObject([
    { ...common, trackingMethod: 'motion', isActive: false },
    { ...common, trackingMethod: 'beacon', isActive: true },
  ]);
  saveAutoTrackingMethod('none');
  expect(getAutoTrackingMethod()).toBe('none');
});

it('sends default work hours before the settings that need them', () => {
  const known = ChangeDAO().getAll().length;
  expect(areWorkHoursConfigured()).toBe(false);
  saveTrackingSettings('work_hours');
  expect(areWorkHoursConfigured()).toBe(true);
  expect(getAutoTrackingSettings().tripTypeSelectionStrategy).toBe('work_hours');
  expect([...ChangeDAO().getAll()].slice(known).map(({ type, attribute }) => `${type} ${attribute}`)).toEqual([
    'User workHourSettings',
    'TrackingSetting categorisationStrategy',
    'TrackingSetting categorisationStrategy',
  ]);
});
