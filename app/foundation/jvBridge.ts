import type { IBeaconMinimum } from '../domain/nearbyDevices';
import { jvBridge } from '../platform/jvBridge';
import type { BackgroundRefreshStatus } from '../platform/jvBridge.types';
import { isAndroid, isIos } from './platformFacts';

// Each call exists on one platform only; on the other it answers nothing, so callers need not ask. Callers that pass the
// functions on import them whole: `import * as JVBridge from './jvBridge'`.

// Requests whose work comes back as a background task, so that it can go on while no screen is shown. Nobody waits for
// it: a request whose answer is lost does nothing.

export function startTripButton(vehicleId?: string): void {
  if (isAndroid()) {
    jvBridge().startTripButton(vehicleId);
  }
}

export function startTripDevice(deviceStartData: object): void {
  if (isAndroid()) {
    jvBridge().startTripDevice(JSON.stringify(deviceStartData));
  }
}

export function startTripMotion(motionStartData: object): void {
  if (isAndroid()) {
    jvBridge().startTripMotion(JSON.stringify(motionStartData));
  }
}

export function startTripShortcut(): void {
  if (isAndroid()) {
    jvBridge().startTripShortcut();
  }
}

export function initiateMotionMonitoring(): void {
  if (isAndroid()) {
    jvBridge().initiateMotionMonitoring();
  }
}

export function userLogin(): void {
  if (isAndroid()) {
    jvBridge().userLogin();
  }
}

/** `uniqueId` is what the phone calls the beacon, if it tells. */
type AnsweredRegion = IBeaconMinimum & { uniqueId?: string };

export function enterRegionFromStateForRegionResponse({ major, minor, uniqueId }: AnsweredRegion): void {
  if (isAndroid()) {
    jvBridge().enterRegionFromStateForRegionResponse(major, minor, uniqueId);
  }
}

export function exitRegionFromStateForRegionResponse({ major, minor, uniqueId }: AnsweredRegion): void {
  if (isAndroid()) {
    jvBridge().exitRegionFromStateForRegionResponse(major, minor, uniqueId);
  }
}

// Questions about the phone, and pages of its system.

export async function getActivityState(): Promise<string | undefined> {
  return isAndroid() ? jvBridge().getActivityState() : undefined;
}

export async function getMonitoringInitiated(): Promise<boolean | undefined> {
  return isAndroid() ? jvBridge().getMonitoringInitiated() : undefined;
}

export async function getBackgroundRefreshStatus(): Promise<BackgroundRefreshStatus | undefined> {
  return isIos() ? jvBridge().getBackgroundRefreshStatus() : undefined;
}

/** False when the system's question could not be shown; the caller then opens a settings page. */
export async function requestDisableBatteryOptimization(): Promise<boolean> {
  return isAndroid() ? jvBridge().requestDisableBatteryOptimization() : false;
}

export async function requestEnableBluetooth(): Promise<boolean> {
  return isAndroid() ? jvBridge().requestEnableBluetooth() : false;
}

export async function navigateToBatterySaverSettings(): Promise<boolean> {
  return isAndroid() ? jvBridge().navigateToBatterySaverSettings() : false;
}

export function updateRealmFolderPermissions(path: string): void {
  if (isIos()) {
    jvBridge().updateRealmFolderPermissions(path);
  }
}
