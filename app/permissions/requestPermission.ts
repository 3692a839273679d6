import { isDeviceLocationEnabled, requestDeviceLocationEnabled } from '../foundation/deviceFacts';
import { PermissionKind } from '../foundation/enumerations';
import { requestDisableBatteryOptimization, requestEnableBluetooth } from '../foundation/jvBridge';
import { notify } from '../foundation/logUtil';
import { isAndroid } from '../foundation/platformFacts';
import { isIgnoringBatteryOptimizations } from '../locationSdk/geoLib';
import { permissions } from '../platform/permissions';
import type { PermissionStatus } from '../platform/permissions.types';
import { logButtonPressedEvent } from '../telemetry/analytics';
import { isBluetoothOn } from './bluetooth';
import type { RequestOutcome } from './locationRequest';
import { showBluetoothPermissionWarning, showMotionPermissionWarning } from './permissionAlerts';
import {
  canAskForPermission,
  getBluetoothPermissionStatus,
  getLocationPermissionStatus,
  getMotionPermissionStatus,
  getNotificationPermissionStatus,
  grantedOrIrrelevant,
} from './permissions';
import { requestBluetoothPermission, requestMotionPermission, requestNotificationPermission } from './systemPrompts';

type Status = PermissionStatus | undefined;

const getStatus: Partial<Record<PermissionKind, () => Promise<Status>>> = {
  [PermissionKind.LOCATION]: getLocationPermissionStatus,
  [PermissionKind.BLUETOOTH]: getBluetoothPermissionStatus,
  [PermissionKind.NOTIFICATION]: getNotificationPermissionStatus,
};

export const getPermissionStatus = (kind: PermissionKind): Promise<Status> =>
  (getStatus[kind] ?? getMotionPermissionStatus)();

/** Lets the system ask for the permission. If the system no longer asks, offers to open the settings. */
export async function requestMotionOrBluetooth(kind: PermissionKind): Promise<RequestOutcome> {
  const isBluetooth = kind === PermissionKind.BLUETOOTH;
  let status = await (isBluetooth ? getBluetoothPermissionStatus() : getMotionPermissionStatus());
  if (canAskForPermission(status)) {
    status = await (isBluetooth ? requestBluetoothPermission() : requestMotionPermission());
    if (status !== 'blocked') {
      return status;
    }
  }
  if (grantedOrIrrelevant(status)) {
    return status;
  }
  return (await (isBluetooth ? showBluetoothPermissionWarning() : showMotionPermissionWarning()))
    ? 'inSettings'
    : status;
}

export async function requestNotifications(): Promise<RequestOutcome | undefined> {
  if (canAskForPermission(await getNotificationPermissionStatus())) {
    const status = await requestNotificationPermission();
    if (status !== 'blocked') {
      return status;
    }
  }
  goToSettings();
  return 'inSettings';
}

/** Lets the user change the setting. The caller has to check the result when the user comes back. */
export async function requestDeviceSetting(kind: PermissionKind): Promise<void> {
  if (kind === PermissionKind.LOCATION_ENABLE) {
    await requestDeviceLocationEnabled();
  } else if (kind === PermissionKind.BATTERY_OPTIMIZATION) {
    if (!(await requestDisableBatteryOptimization())) {
      await openSettings();
    }
  } else if (isAndroid()) {
    requestEnableBluetooth();
  } else {
    await goToSettings();
  }
}

export async function isDeviceSettingOn(kind: PermissionKind): Promise<boolean> {
  if (kind === PermissionKind.BATTERY_OPTIMIZATION) {
    return isIgnoringBatteryOptimizations();
  }
  return kind === PermissionKind.BLUETOOTH_ENABLE ? isBluetoothOn() : Boolean(await isDeviceLocationEnabled());
}

async function goToSettings(): Promise<void> {
  logButtonPressedEvent('open_settings', 'missing_tracking_permissions');
  await openSettings();
}

async function openSettings(): Promise<void> {
  try {
    await permissions().openSettings();
  } catch (error) {
    notify(error);
  }
}
