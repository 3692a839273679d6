import { beforeEach, expect, it, vi } from 'vitest';
import { DeviceDAO, initRealm } from '../database/userDatabase';
import { beaconMonitoring } from '../platform/beaconMonitoring';
import { beaconScanning } from '../platform/beaconScanning';
import { errorReporter } from '../platform/errorReporter';
import { replaceService } from '../platform/service';
import * as beaconLib from './beaconLib';
import { syncMonitoredRegions } from './beaconRegions';

const fail = () => Promise.reject(new Error('no'));

beforeEach(() => {
  initRealm('anna');
});

it('configures the beacon scan with the key from the build settings', async () => {
  vi.stubEnv('EXPO_PUBLIC_JORVELA_BEACON_SDK_KEY', 'key of this build');
  const configure = vi.fn(async () => {});
  replaceService(beaconScanning, { configure });
  await beaconLib.configureDiscovery();
  vi.unstubAllEnvs();
  expect(configure).toHaveBeenCalledWith('key of this build', expect.objectContaining({ uuid: expect.any(String) }));
});

it.each<[os: 'android' | 'ios', work: () => unknown, beaconType: string, location: string]>([
  ['android', beaconLib.configureDiscovery, 'Kontakt', 'configureDiscoveryAndroid'],
  ['ios', beaconLib.startDiscovery, 'Kontakt', 'startDiscoveryIos'],
  ['ios', beaconLib.configureMonitoring, 'Kontakt', 'beaconModule#configureMonitoringIos()'],
  ['android', beaconLib.stopMonitoring, 'AltBeacon', 'stopMonitoringAndroid'],
  ['ios', syncMonitoredRegions, 'Kontakt', 'syncMonitoredRegions'],
])('on %s, reports an error of the library instead of throwing it: %o', async (os, work, beaconType, location) => {
  globalThis.jorvelaSettings = { os };
  DeviceDAO().update({ id: '1', alias: '', proximity: '', major: 7, minor: 1 });
  replaceService(beaconScanning, { configure: fail, start: fail });
  replaceService(beaconMonitoring, {
    configure: fail,
    startMonitoringForRegion: fail,
    stopMonitoringForAllRegions: fail,
  });
  await work();
  await Promise.resolve();
  expect(errorReporter().getLatestEvents()).toMatchObject([{ message: 'no', metadata: { beaconType, location } }]);
});
