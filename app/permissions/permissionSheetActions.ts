import { PermissionContext, PermissionKind } from '../foundation/enumerations';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { StorageKey } from '../foundation/storageKeys';
import { type ActionType, ActionTypes } from '../store/actionTypes';

// Each sheet that asks for a permission, or to switch something on, has a pair of actions.

const show = <Type extends ActionType>(type: Type, context: PermissionContext) => ({ type, visible: true, context });
const hide = <Type extends ActionType>(type: Type) => ({ type, visible: false });

/** Remembers in which places notifications were asked for: each asks only once by itself. */
export const showNotificationPermissionModal = (context: PermissionContext) => {
  const key = NOTIFICATION_ASKED_KEYS[context];
  if (key) {
    keyValueStorage.set(key, '1');
  }
  return show(ActionTypes.SET_NOTIFICATION_PERMISSION_MODAL_VISIBILITY, context);
};
export const hideNotificationPermissionModal = () => hide(ActionTypes.SET_NOTIFICATION_PERMISSION_MODAL_VISIBILITY);

export const showMotionPermissionModal = (context: PermissionContext) =>
  show(ActionTypes.SET_MOTION_PERMISSION_MODAL_VISIBILITY, context);
export const hideMotionPermissionModal = () => hide(ActionTypes.SET_MOTION_PERMISSION_MODAL_VISIBILITY);

export const showLocationPermissionModal = (context: PermissionContext) =>
  show(ActionTypes.SET_LOCATION_PERMISSION_MODAL_VISIBILITY, context);
export const hideLocationPermissionModal = () => hide(ActionTypes.SET_LOCATION_PERMISSION_MODAL_VISIBILITY);

export const showBluetoothPermissionModal = (context: PermissionContext) =>
  show(ActionTypes.SET_BLUETOOTH_PERMISSION_MODAL_VISIBILITY, context);
export const hideBluetoothPermissionModal = () => hide(ActionTypes.SET_BLUETOOTH_PERMISSION_MODAL_VISIBILITY);

export const showLocationEnableConfigurationModal = (context: PermissionContext) =>
  show(ActionTypes.SET_LOCATION_ENABLE_CONFIGURATION_MODAL_VISIBILITY, context);
export const hideLocationEnabledConfigurationModal = () =>
  hide(ActionTypes.SET_LOCATION_ENABLE_CONFIGURATION_MODAL_VISIBILITY);

export const showBluetoothEnableConfigurationModal = (context: PermissionContext) =>
  show(ActionTypes.SET_BLUETOOTH_ENABLE_CONFIGURATION_MODAL_VISIBILITY, context);
export const hideBluetoothEnabledConfigurationModal = () =>
  hide(ActionTypes.SET_BLUETOOTH_ENABLE_CONFIGURATION_MODAL_VISIBILITY);

export const showDisableBatteryOptimizationPermissionModal = (context: PermissionContext) =>
  show(ActionTypes.SET_DISABLE_BATTERY_OPTIMIZATION_PERMISSION_MODAL_VISIBILITY, context);
export const hideDisableBatteryOptimizationPermissionModal = () =>
  hide(ActionTypes.SET_DISABLE_BATTERY_OPTIMIZATION_PERMISSION_MODAL_VISIBILITY);

/** Every kind without a case closes the sheet for motion. */
export function hidePermissionModal(kind: PermissionKind) {
  switch (kind) {
    case PermissionKind.LOCATION:
      return hideLocationPermissionModal();
    case PermissionKind.NOTIFICATION:
      return hideNotificationPermissionModal();
    case PermissionKind.BLUETOOTH:
      return hideBluetoothPermissionModal();
    case PermissionKind.LOCATION_ENABLE:
      return hideLocationEnabledConfigurationModal();
    case PermissionKind.BLUETOOTH_ENABLE:
      return hideBluetoothEnabledConfigurationModal();
    case PermissionKind.BATTERY_OPTIMIZATION:
      return hideDisableBatteryOptimizationPermissionModal();
    default:
      return hideMotionPermissionModal();
  }
}

const NOTIFICATION_ASKED_KEYS: { [Context in PermissionContext]?: StorageKey } = {
  [PermissionContext.CONTEXT_TRIP]: StorageKey.DID_ASK_FOR_NOTIFICATION_PERMISSION_ON_TRIP_DETAIL,
  [PermissionContext.CONTEXT_ENABLE_BEACON_TRACKING]:
    StorageKey.DID_ASK_FOR_NOTIFICATION_PERMISSION_ON_BEACON_MONITORING,
  [PermissionContext.CONTEXT_ENABLE_MOTION_TRACKING]:
    StorageKey.DID_ASK_FOR_NOTIFICATION_PERMISSION_ON_MOTION_MONITORING,
  [PermissionContext.CONTEXT_REPORT]: StorageKey.DID_ASK_FOR_NOTIFICATION_PERMISSION_ON_REPORT,
};
