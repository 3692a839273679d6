import { logError } from '../foundation/log';
import { notify } from '../foundation/logUtil';
import {
  isAndroid,
  isAndroid10OrAbove,
  isAndroid12OrAbove,
  isAndroid13OrAbove,
  isIos,
  isIos13OrAbove,
  isIos14OrAbove,
} from '../foundation/platformFacts';
import { permissions } from '../platform/permissions';
import { ANDROID_PERMISSIONS, IOS_PERMISSIONS, type PermissionStatus } from '../platform/permissions.types';
import { logBluetoothPermission } from '../telemetry/events';

export interface PermissionInfo {
  Location: 'always' | 'when in use' | PermissionStatus;
  Motion: PermissionStatus;
  Bluetooth: PermissionStatus;
  /** Only on iOS. */
  Notifications?: PermissionStatus;
  /** Only on Android. */
  Storage?: PermissionStatus;
  PreciseLocation?: 'full' | 'reduced';
}

/** Whether nothing stands in the way, be it that this phone does not know the permission. */
export function grantedOrIrrelevant(status: PermissionStatus): boolean {
  return status === 'granted' || status === 'unavailable';
}

/** The state of every permission, without asking the person for any. */
export async function getPermissionInfo(): Promise<PermissionInfo> {
  const info: PermissionInfo = {
    Location: await getLocationPermissionString(),
    Motion: await getMotionPermissionStatus(),
    Bluetooth: await getBluetoothPermissionStatus(),
  };
  if (isIos()) {
    info.Notifications = await getNotificationPermissionStatus();
  } else {
    info.Storage = await getStoragePermissionStatus();
  }
  const preciseLocation = await getPreciseLocationPermissionStatus();
  return preciseLocation ? { ...info, PreciseLocation: preciseLocation } : info;
}

/** Of the location also while the app is in the background, which tracking needs. */
function getLocationPermissionStatus(): Promise<PermissionStatus> {
  if (isIos()) {
    return permissions().check(IOS_PERMISSIONS.LOCATION_ALWAYS);
  }
  return permissions().check(
    isAndroid10OrAbove() ? ANDROID_PERMISSIONS.ACCESS_BACKGROUND_LOCATION : ANDROID_PERMISSIONS.ACCESS_FINE_LOCATION,
  );
}

async function getLocationPermissionString(): Promise<PermissionInfo['Location']> {
  if ((await getLocationPermissionStatus()) === 'granted') {
    return 'always';
  }
  const status = await permissions().check(
    isIos() ? IOS_PERMISSIONS.LOCATION_WHEN_IN_USE : ANDROID_PERMISSIONS.ACCESS_FINE_LOCATION,
  );
  return status === 'granted' ? 'when in use' : status;
}

async function getMotionPermissionStatus(): Promise<PermissionStatus> {
  if (isAndroid()) {
    return permissions().check(ANDROID_PERMISSIONS.ACTIVITY_RECOGNITION);
  }
  const status = await permissions().check(IOS_PERMISSIONS.MOTION);
  return status === 'unavailable' ? 'blocked' : status;
}

export async function getBluetoothPermissionStatus(): Promise<PermissionStatus> {
  if (isAndroid12OrAbove()) {
    return permissions().check(ANDROID_PERMISSIONS.BLUETOOTH_SCAN);
  }
  return isIos13OrAbove() ? permissions().check(IOS_PERMISSIONS.BLUETOOTH) : 'unavailable';
}

/** Asks the person unless that is settled. What the phone doesn't ask for is unavailable. */
export async function requestBluetoothPermission(): Promise<PermissionStatus> {
  if (!isAndroid12OrAbove() && !isIos13OrAbove()) {
    return 'unavailable';
  }
  let status = await getBluetoothPermissionStatus();
  if (!grantedOrIrrelevant(status)) {
    try {
      status = await promptForBluetooth();
    } catch (error) {
      logError(error, 'permissions # requestBluetoothPermission');
      notify(error);
    }
  }
  logBluetoothPermission(status === 'granted');
  return status;
}

async function promptForBluetooth(): Promise<PermissionStatus> {
  if (isIos()) {
    return permissions().request(IOS_PERMISSIONS.BLUETOOTH);
  }
  const { BLUETOOTH_SCAN, BLUETOOTH_CONNECT } = ANDROID_PERMISSIONS;
  return (await permissions().requestMultiple([BLUETOOTH_SCAN, BLUETOOTH_CONNECT]))[BLUETOOTH_SCAN];
}

async function getNotificationPermissionStatus(): Promise<PermissionStatus> {
  try {
    return (await permissions().checkNotifications()).status;
  } catch (error) {
    logError(error, 'permissions # getNotificationPermissionStatus');
    notify(error);
    return 'unavailable';
  }
}

/** Nothing where the system does not tell. */
async function getPreciseLocationPermissionStatus(): Promise<'full' | 'reduced' | undefined> {
  if (isAndroid12OrAbove()) {
    return (await permissions().check(ANDROID_PERMISSIONS.ACCESS_FINE_LOCATION)) === 'granted' ? 'full' : 'reduced';
  }
  if (isIos14OrAbove()) {
    const status = await getLocationPermissionStatus();
    return status === 'granted' || status === 'limited' ? permissions().checkLocationAccuracy() : undefined;
  }
  return undefined;
}

/** From Android 13 the app's files need no permission. */
async function getStoragePermissionStatus(): Promise<PermissionStatus> {
  return isAndroid13OrAbove() ? 'granted' : permissions().check(ANDROID_PERMISSIONS.WRITE_EXTERNAL_STORAGE);
}
