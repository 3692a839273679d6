import { PermissionContext, PermissionKind } from '../foundation/enumerations';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { StorageKey } from '../foundation/storageKeys';
import { setSheet } from '../store/controlActions';

// Each action opens a sheet that asks for a permission, or that asks the user to change a setting of the phone.

const show = (kind: PermissionKind) => (context: PermissionContext) => setSheet(kind, true, context);

/** Also stores where the app has asked for notifications, so that it doesn't keep asking. */
export const showNotificationPermissionModal = (context: PermissionContext) => {
  const key = NOTIFICATION_ASKED_KEYS[context];
  if (key) {
    keyValueStorage.set(key, '1');
  }
  return setSheet(PermissionKind.NOTIFICATION, true, context);
};
export const showMotionPermissionModal = show(PermissionKind.MOTION);
export const showLocationPermissionModal = show(PermissionKind.LOCATION);
export const showBluetoothPermissionModal = show(PermissionKind.BLUETOOTH);
export const showLocationEnableConfigurationModal = show(PermissionKind.LOCATION_ENABLE);
export const showBluetoothEnableConfigurationModal = show(PermissionKind.BLUETOOTH_ENABLE);
export const showDisableBatteryOptimizationPermissionModal = show(PermissionKind.BATTERY_OPTIMIZATION);

export const hidePermissionModal = (kind: PermissionKind) => setSheet(kind, false);

const NOTIFICATION_ASKED_KEYS: { [Context in PermissionContext]?: StorageKey } = {
  [PermissionContext.CONTEXT_TRIP]: StorageKey.DID_ASK_FOR_NOTIFICATION_PERMISSION_ON_TRIP_DETAIL,
  [PermissionContext.CONTEXT_ENABLE_BEACON_TRACKING]:
    StorageKey.DID_ASK_FOR_NOTIFICATION_PERMISSION_ON_BEACON_MONITORING,
  [PermissionContext.CONTEXT_ENABLE_MOTION_TRACKING]:
    StorageKey.DID_ASK_FOR_NOTIFICATION_PERMISSION_ON_MOTION_MONITORING,
  [PermissionContext.CONTEXT_REPORT]: StorageKey.DID_ASK_FOR_NOTIFICATION_PERMISSION_ON_REPORT,
};
