import type { SimulatedBeacon } from './simulation/beacons';

/**
 * What a test or a developer may choose for the phone. It has to stand in `globalThis.jorvelaSettings` before any
 * module of the app loads, since much is chosen by platform, version and language while modules load.
 */
export interface StartSettings {
  os?: 'android' | 'ios';
  /** The API level on Android, the version text on iOS. */
  osVersion?: number | string;
  isPad?: boolean;
  languageTag?: string;
  /** Whatever the browser says. */
  isBluetoothOn?: boolean;
  /** In range when the app starts. A browser simulates a phone only with this list or an `os`. */
  beacons?: SimulatedBeacon[];
  /** Gets the simulated phone of a browser, with which to drive. */
  takePhone?: (phone: object) => void;
}

declare global {
  var jorvelaSettings: StartSettings | undefined;
}

export function getStartSettings(): StartSettings {
  return globalThis.jorvelaSettings ?? {};
}
