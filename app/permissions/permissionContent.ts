import type { PermissionContext, PermissionKind } from '../foundation/enumerations';

/** What every text and picture about a permission is given; none of them asks the system itself. */
export interface PermissionContentProps {
  onPressAccept: () => void;
  onPressIgnore: () => void;
  /** For sheets. */
  onPressClose?: () => void;
  context?: PermissionContext;
  isActionSheet: boolean;
  isMotionTrackingSetup2025Q2Enabled: boolean;
  isSkipNotificationPermission2025Q2Enabled: boolean;
  isAndroid: boolean;
  /** There the position is known only while the app is in front. */
  isBrowser: boolean;
  /** Which step of the location is asked for. */
  mode?: PermissionKind;
  /** The system can no longer ask for notifications. */
  dismissable?: boolean;
}
