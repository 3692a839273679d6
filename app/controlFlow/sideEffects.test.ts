import { expect, it, vi } from 'vitest';
import { chooseAutoTracking } from '../autotracking/testing/autoTracking';
import { getAutoTrackingState } from '../database/autoTrackingSettings';
import { DeviceDAO, initRealm } from '../database/userDatabase';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { locationSdk } from '../platform/locationSdk';
import { permissions } from '../platform/permissions';
import { replaceService } from '../platform/service';
import { saveSetupProgress } from './setupProgress';
import { controlFlowActionSideEffects, controlFlowEventSideEffects } from './sideEffects';

it.each([
  { method: 'motion', missing: 'BLUETOOTH', isWatching: true },
  { method: 'motion', missing: 'LOCATION', isWatching: false },
  // Asked for in a later step.
  { method: 'beacon', missing: 'BLUETOOTH', isWatching: false },
] as const)('a sign-in that waits at a step, $method and no $missing', async ({ method, missing, isWatching }) => {
  globalThis.jorvelaSettings = { os: 'ios', osVersion: '17.2' };
  await keyValueStorage.initialize();
  initRealm('ann');
  DeviceDAO().update({ id: 'beacon', alias: 'Car', proximity: '', major: 7, minor: 1 });
  chooseAutoTracking(method);
  replaceService(permissions, { check: async (name) => (name.includes(missing) ? 'denied' : 'granted') });
  saveSetupProgress({ action: 'NAV_TO_ADD_LOCATIONS' });
  controlFlowActionSideEffects('NAV_TO_ADD_LOCATIONS');
  await vi.waitFor(async () => expect((await locationSdk().getState()).enabled).toBe(isWatching));
  await controlFlowEventSideEffects('AUTO_LOGIN_SUCCESS');
  expect(getAutoTrackingState().autoTrackingState).toBe('on');
});
