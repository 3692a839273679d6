import { locationSdk } from '../platform/locationSdk';
import type { LocationSdkState } from '../platform/locationSdk.types';

/** The location SDK's log, which also holds the app's own lines. */
export function getLog(): Promise<string> {
  return locationSdk().logger.getLog();
}

export async function emailLog(address: string): Promise<void> {
  await locationSdk().logger.emailLog(address);
}

/** Only asked on Android. */
export function isIgnoringBatteryOptimizations(): Promise<boolean> {
  return locationSdk().isIgnoringBatteryOptimizations();
}

/** Its `enabled` tells whether the SDK is started. */
export function getState(): Promise<LocationSdkState> {
  return locationSdk().getState();
}
