import { beforeEach, expect, it, vi } from 'vitest';
import { chooseAutoTracking } from '../autotracking/testing/autoTracking';
import { TrackingState } from '../database/trackingState';
import { DeviceDAO, initRealm, TripDAO } from '../database/userDatabase';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { applicationStore } from '../launch/applicationStore';
import { alerts } from '../platform/alerts';
import { appState } from '../platform/appState';
import { beaconMonitoring } from '../platform/beaconMonitoring';
import { bluetooth } from '../platform/bluetooth';
import type { BluetoothState } from '../platform/bluetooth.types';
import { notifications } from '../platform/notifications';
import { permissions } from '../platform/permissions';
import { replaceService } from '../platform/service';
import { type FakeClock, installFakeClock } from '../platform/testing/fakeClock';
import { closeBluetoothListener, setupBluetoothListener, setupBluetoothListenerIfNecessary } from './bluetoothListener';

let time: FakeClock;
let listeners: ((state: BluetoothState) => void)[];
const showAlert = vi.fn();
const showNotification = vi.fn(async () => {});

beforeEach(async () => {
  time = installFakeClock('2024-03-05T08:00:00Z');
  vi.clearAllMocks();
  listeners = [];
  replaceService(bluetooth, {
    addListener(listener) {
      listeners.push(listener);
      return () => listeners.splice(listeners.indexOf(listener), 1);
    },
  });
  replaceService(alerts, { show: showAlert });
  replaceService(notifications, { createChannel: async () => '', display: showNotification });
  await keyValueStorage.initialize();
  initRealm('anna');
  chooseAutoTracking('beacon');
  DeviceDAO().update({ id: '1', alias: 'x', proximity: '', major: 7, minor: 1 });
  applicationStore();
});

const isOn = () => applicationStore().getState().control.bluetoothState;
async function switchTo(state: BluetoothState, millis = 0): Promise<void> {
  for (const listener of listeners) {
    listener(state);
  }
  await time.advance(millis);
}

it('adds a single Bluetooth listener, and only if beacons start trips', async () => {
  chooseAutoTracking('motion');
  await setupBluetoothListenerIfNecessary();
  expect(listeners).toHaveLength(0);
  chooseAutoTracking('beacon');
  await Promise.all([setupBluetoothListenerIfNecessary(), setupBluetoothListenerIfNecessary()]);
  expect(listeners).toHaveLength(1);
  expect(isOn()).toBe(true);
  await switchTo('Resetting');
  expect(isOn()).toBe(false);
  closeBluetoothListener();
  closeBluetoothListener();
  expect(listeners).toHaveLength(0);
});

it('ignores the Bluetooth state if the user has denied the permission', async () => {
  replaceService(permissions, {
    check: async () => 'denied',
    requestMultiple: async (asked) => Object.fromEntries(asked.map((name) => [name, 'blocked'])) as never,
  });
  await setupBluetoothListener();
  expect([listeners.length, isOn()]).toEqual([0, false]);
});

it('monitors beacons again when Bluetooth is back on, and alerts the user only if it is off for ten seconds', async () => {
  await setupBluetoothListener();
  await time.advance(1);
  expect(await beaconMonitoring().getMonitoredRegions()).toHaveLength(1);
  await beaconMonitoring().stopMonitoringForAllRegions();
  await switchTo('PoweredOff', 9999);
  await switchTo('PoweredOn', 60_000);
  expect(showAlert).not.toHaveBeenCalled();
  expect(await beaconMonitoring().getMonitoredRegions()).toHaveLength(1);
  await switchTo('PoweredOff', 10_000);
  expect(showAlert).toHaveBeenCalledTimes(1);
});

it('notifies the user at most once an hour that Bluetooth is off while the app is in the background', async () => {
  replaceService(appState, { getState: () => 'background' });
  await setupBluetoothListener();
  for (const expected of [1, 1, 2]) {
    await switchTo('PoweredOff', 10_000);
    await switchTo('PoweredOn', 30 * 60_000);
    expect(showNotification).toHaveBeenCalledTimes(expected);
  }
});

it('writes Bluetooth changes to the trip log', async () => {
  TripDAO().update({ id: 'trip' });
  TrackingState.set({ tripInitiated: true, currentTripId: 'trip' });
  await setupBluetoothListener();
  await switchTo('PoweredOff');
  expect(
    TripDAO()
      .get('trip')
      ?.log.map(({ data }) => data)
      .filter((data) => data.includes('bluetooth')),
  ).toEqual(['{"bluetoothState":true}', '{"bluetoothState":false}']);
});
