import { isValidRegion, logAltBeaconError, logKontaktError } from '../domain/beaconUtil';
import { getConfig } from '../foundation/config';
import { enterRegionFromStateForRegionResponse, exitRegionFromStateForRegionResponse } from '../foundation/jvBridge';
import { logError } from '../foundation/log';
import { isAndroid, isIos } from '../foundation/platformFacts';
import { beaconMonitoring } from '../platform/beaconMonitoring';
import type { BeaconRegion, ReportedRegion } from '../platform/beaconMonitoring.types';
import { beaconScanning } from '../platform/beaconScanning';
import { processState } from '../platform/processState';
import { logBeaconLibMethodCall } from '../telemetry/events';
import { BeaconEvents } from './beaconEvents';

// What the app asks of the two beacon libraries: one does everything on iOS, while on Android the app's own module
// monitors and the other one only scans. Callers import it whole: `import * as beaconLib from './beaconLib'`.

const memory = processState(() => ({ mockStateRequestHandler: undefined as (() => void) | undefined }));

/** A tracking scenario answers requests for the state of regions itself. */
export function setMockStateForRegionRequestHandler(handler: (() => void) | undefined): void {
  memory.mockStateRequestHandler = handler;
}

export function logBeaconError(error: unknown, location: string): void {
  if (isIos()) {
    logKontaktError(error, location);
  } else {
    logAltBeaconError(error, location);
  }
}

// Monitoring. On iOS failures reach the caller of the next three, since the system may refuse a region.

export async function getMonitoredRegions(): Promise<ReportedRegion[]> {
  return (await onAndroidSwallow('getMonitoredRegions', () => beaconMonitoring().getMonitoredRegions())) ?? [];
}

export async function startMonitoringRegion(region: BeaconRegion): Promise<void> {
  logBeaconLibMethodCall('startMonitoringRegion', { major: region.major, minor: region.minor });
  await onAndroidSwallow('startMonitoringForRegion', () => beaconMonitoring().startMonitoringForRegion(region));
}

export async function stopMonitoringRegion(region: ReportedRegion): Promise<void> {
  logBeaconLibMethodCall('stopMonitoringRegion', { major: region.major, minor: region.minor });
  await onAndroidSwallow('stopMonitoringForRegion', () => beaconMonitoring().stopMonitoringForRegion(region));
}

/** Nobody waits for it. */
export function stopMonitoring(): void {
  logBeaconLibMethodCall('stopMonitoring');
  report(isIos() ? 'stopMonitoringIos' : 'stopMonitoringAndroid', logBeaconError, () =>
    beaconMonitoring().stopMonitoringForAllRegions(),
  );
}

/** To be called again after a scan, which changes the settings that monitoring needs. */
export async function configureMonitoring(): Promise<void> {
  logBeaconLibMethodCall('configureMonitoring');
  if (isIos()) {
    await report('beaconModule#configureMonitoringIos()', logKontaktError, () => beaconMonitoring().configure());
  }
}

/** The answers come later, as events of their own. */
export function requestStateForRegion(regions: readonly BeaconRegion[]): void {
  if (memory.mockStateRequestHandler) {
    memory.mockStateRequestHandler();
    return;
  }
  for (const region of regions) {
    try {
      beaconMonitoring().requestStateForRegion(region);
    } catch (error) {
      logError(error, 'beaconLib # requestStateForRegion');
    }
  }
}

/** The state of a region showed that the phone missed its entry. On Android the work goes on in a background task. */
export function handleStateForRegionEnterEvent(region: ReportedRegion): void {
  if (isIos()) {
    BeaconEvents.onEnterRegion({ region, triggeredByStateForRegion: true });
  } else if (isValidRegion(region)) {
    enterRegionFromStateForRegionResponse(region);
  }
}

export function handleStateForRegionExitEvent(region: ReportedRegion): void {
  if (isIos()) {
    BeaconEvents.onExitRegion({ region, triggeredByStateForRegion: true });
  } else if (isValidRegion(region)) {
    exitRegionFromStateForRegionResponse(region);
  }
}

// Looking for beacons. Never rejects: a scan that fails finds nothing.

export async function configureDiscovery(): Promise<void> {
  logBeaconLibMethodCall('configureDiscovery');
  const { KONTAKTIO_KEY, IBEACON_DEFAULT_REGION } = getConfig();
  await reportScanning('configureDiscovery', () => beaconScanning().configure(KONTAKTIO_KEY, IBEACON_DEFAULT_REGION));
}

export async function startDiscovery(): Promise<void> {
  logBeaconLibMethodCall('startDiscovery');
  await reportScanning('startDiscovery', async () =>
    (await beaconScanning().isScanning()) ? beaconScanning().restart() : beaconScanning().start(),
  );
}

export async function stopDiscovery(): Promise<void> {
  logBeaconLibMethodCall('stopDiscovery');
  await reportScanning('stopDiscovery', async () => {
    if (await beaconScanning().isScanning()) {
      await beaconScanning().stop();
    }
  });
}

async function reportScanning(operation: string, work: () => Promise<void>): Promise<void> {
  await report(`${operation}${isIos() ? 'Ios' : 'Android'}`, logKontaktError, work);
}

async function report(
  location: string,
  logFailure: (error: unknown, location: string) => void,
  work: () => Promise<void>,
): Promise<void> {
  try {
    await work();
  } catch (error) {
    logFailure(error, location);
  }
}

async function onAndroidSwallow<Result>(call: string, work: () => Promise<Result>): Promise<Result | undefined> {
  try {
    return await work();
  } catch (error) {
    if (!isAndroid()) {
      throw error;
    }
    logError(error, `altBeacon#${call}`);
    return undefined;
  }
}
