import { PermissionKind } from '../../foundation/enumerations';
import type { ControlFlowEvent } from '../../store/controlFlowNames';
import { logBatteryOptimization, logBluetoothEnabled, logLocationEnabled } from '../../telemetry/events';

// How the control flow hears what a person decided.

type Kinds<Value> = Partial<Record<PermissionKind, Value>>;

const RESPONSE_EVENTS: Kinds<ControlFlowEvent> = {
  [PermissionKind.LOCATION]: 'LOCATION_PERMISSION_RESPONSE',
  [PermissionKind.LOCATION_WHEN_IN_USE]: 'LOCATION_PERMISSION_RESPONSE',
  [PermissionKind.LOCATION_ALWAYS]: 'LOCATION_PERMISSION_RESPONSE',
  [PermissionKind.NOTIFICATION]: 'NOTIFICATION_PERMISSION_RESPONSE',
  [PermissionKind.BLUETOOTH]: 'BLUETOOTH_PERMISSION_RESPONSE',
};

const SKIP_EVENTS: Kinds<ControlFlowEvent> = {
  [PermissionKind.LOCATION]: 'LOCATION_PERMISSION_SKIP',
  [PermissionKind.LOCATION_WHEN_IN_USE]: 'LOCATION_PERMISSION_SKIP',
  [PermissionKind.LOCATION_ALWAYS]: 'LOCATION_PERMISSION_SKIP',
  [PermissionKind.NOTIFICATION]: 'NOTIFICATION_PERMISSION_SKIP',
  [PermissionKind.BLUETOOTH]: 'BLUETOOTH_PERMISSION_SKIP',
};

/** Motion stands for every kind without an event of its own. */
export const getResponseEvent = (kind: PermissionKind): ControlFlowEvent =>
  RESPONSE_EVENTS[kind] ?? 'MOTION_PERMISSION_RESPONSE';
export const getSkipEvent = (kind: PermissionKind): ControlFlowEvent => SKIP_EVENTS[kind] ?? 'MOTION_PERMISSION_SKIP';

interface DeviceSetting {
  on: ControlFlowEvent;
  off: ControlFlowEvent;
  log: (isOn: boolean) => void;
}

/** Settings of the phone that are no permissions. "On" is what tracking needs, so for the battery it is the exemption. */
export const DEVICE_SETTINGS: Kinds<DeviceSetting> = {
  [PermissionKind.BATTERY_OPTIMIZATION]: {
    on: 'BATTERY_OPTIMIZATION_DISABLED',
    off: 'BATTERY_OPTIMIZATION_ENABLED',
    log: (isExempt) => logBatteryOptimization(!isExempt),
  },
  [PermissionKind.BLUETOOTH_ENABLE]: { on: 'BLUETOOTH_ENABLED', off: 'BLUETOOTH_DISABLED', log: logBluetoothEnabled },
  [PermissionKind.LOCATION_ENABLE]: { on: 'LOCATION_ENABLED', off: 'LOCATION_DISABLED', log: logLocationEnabled },
};
