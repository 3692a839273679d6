import { useSelector } from 'react-redux';
import { PermissionKind } from '../../foundation/enumerations';
import type { StoreState } from '../../store/rootReducer';
import type { ControlState } from '../../store/slices/controlSlice';
import { PermissionSheetContainer } from './PermissionSheetContainer';

type Flag = { [Name in keyof ControlState]: ControlState[Name] extends boolean ? Name : never }[keyof ControlState];

const SHEETS: readonly { kind: PermissionKind; flag: Flag }[] = [
  { kind: PermissionKind.LOCATION, flag: 'showLocationPermission' },
  { kind: PermissionKind.MOTION, flag: 'showMotionPermission' },
  { kind: PermissionKind.NOTIFICATION, flag: 'showNotificationPermission' },
  { kind: PermissionKind.BLUETOOTH, flag: 'showBluetoothPermission' },
  { kind: PermissionKind.BLUETOOTH_ENABLE, flag: 'showBluetoothEnableConfiguration' },
  { kind: PermissionKind.LOCATION_ENABLE, flag: 'showLocationEnableConfiguration' },
  { kind: PermissionKind.BATTERY_OPTIMIZATION, flag: 'showDisableBatteryOptimizationPermission' },
];

/** Stand above all screens; the control flow opens them. */
export const PermissionSheets = () =>
  SHEETS.map(({ kind, flag }) => <PermissionSheet key={kind} kind={kind} flag={flag} />);

function PermissionSheet({ kind, flag }: (typeof SHEETS)[number]) {
  const isVisible = useSelector(({ control }: StoreState) => control[flag]);
  const context = useSelector(({ control }: StoreState) => control.permissionModalContext);
  return <PermissionSheetContainer permissionType={kind} visible={isVisible} context={context} />;
}
