import type { ReactElement } from 'react';
import { PermissionContext, PermissionKind } from '../../app/foundation/enumerations';
import { LocationPermissionSetup } from '../../app/permissions/LocationPermissionSetup';
import { PermissionSheetContainer } from '../../app/permissions/PermissionSheetContainer';
import { PermissionViewContainer } from '../../app/permissions/PermissionViewContainer';
import type { PermissionContentProps } from '../../app/permissions/permissionContent';
import { SetupScreen } from '../../app/ui/setup/SetupScreen';

const ignore = () => {};

const screen = (permissionType: PermissionKind) => (
  <PermissionViewContainer
    route={{ params: { permissionType, context: PermissionContext.CONTEXT_SETUP_FULL_SCREEN } }}
  />
);
const drawSheet = (
  permissionType: PermissionKind,
  context: PermissionContext = PermissionContext.CONTEXT_ADD_BEACON,
) => <PermissionSheetContainer visible permissionType={permissionType} context={context} />;

const locationProps: PermissionContentProps = {
  onPressAccept: ignore,
  onPressIgnore: ignore,
  context: PermissionContext.CONTEXT_SETUP_MOTION_TRACKING_FULL_SCREEN,
  isActionSheet: false,
  isMotionTrackingSetup2025Q2Enabled: true,
  isSkipNotificationPermission2025Q2Enabled: true,
  isAndroid: true,
  isBrowser: false,
};
const location = (props: Partial<PermissionContentProps>) => (
  <SetupScreen>
    <LocationPermissionSetup {...locationProps} {...props} />
  </SetupScreen>
);
const iphone = { isMotionTrackingSetup2025Q2Enabled: false, isAndroid: false };

export const permissionScreens: Record<string, ReactElement> = {
  'permission-location': screen(PermissionKind.LOCATION),
  'permission-motion': screen(PermissionKind.MOTION),
  'permission-bluetooth': screen(PermissionKind.BLUETOOTH),
  'permission-notification': screen(PermissionKind.NOTIFICATION),
  'permission-battery': screen(PermissionKind.BATTERY_OPTIMIZATION),
  'permission-location-android': location({ isMotionTrackingSetup2025Q2Enabled: false }),
  'permission-location-new': location({}),
  'permission-location-new-always': location({ mode: PermissionKind.LOCATION_ALWAYS }),
  'permission-location-iphone': location(iphone),
  'permission-location-iphone-always': location({ ...iphone, mode: PermissionKind.LOCATION_ALWAYS }),
  'permission-sheet-location': drawSheet(PermissionKind.LOCATION),
  'permission-sheet-motion': drawSheet(PermissionKind.MOTION, PermissionContext.CONTEXT_TRACKING),
  'permission-sheet-notification': drawSheet(PermissionKind.NOTIFICATION, PermissionContext.CONTEXT_SETTINGS),
  'permission-sheet-battery': drawSheet(PermissionKind.BATTERY_OPTIMIZATION, PermissionContext.CONTEXT_TRACKING),
  'permission-sheet-bluetooth-enable': drawSheet(PermissionKind.BLUETOOTH_ENABLE),
  'permission-sheet-location-enable': drawSheet(PermissionKind.LOCATION_ENABLE),
};
