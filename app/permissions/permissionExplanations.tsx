import { PermissionContext } from '../foundation/enumerations';
import {
  batteryPicture,
  bluetoothPicture,
  locationPicture,
  motionPicture,
  notificationPicture,
} from '../images/pictures';
import { enableBluetoothPicture, enableLocationPicture } from '../images/setupPictures';
import { t } from '../localization/translations';
import {
  getBodyTextForNotificationActionSheet,
  getHeadlineTextForNotificationActionSheet,
  getLocationPermissionHeadlineText,
} from '../ui/permissionTexts';
import { PermissionExplanation } from './PermissionExplanation';
import type { PermissionContentProps } from './permissionContent';

const isForBeacon = ({ context }: PermissionContentProps) => context === PermissionContext.CONTEXT_ADD_BEACON;

const getLocationBody = (props: PermissionContentProps) => {
  if (isForBeacon(props)) {
    return 'body_add_beacon';
  }
  return props.isBrowser ? 'body_browser' : 'body';
};

export const LocationPermission = (props: PermissionContentProps) => (
  <PermissionExplanation
    {...props}
    picture={locationPicture}
    headline={getLocationPermissionHeadlineText(props.mode, props.context)}
    body={t(`permission.location.permission_screen.${getLocationBody(props)}`)}
    buttonText={t('permission.location.permission_screen.button_accept')}
  />
);

export const MotionPermission = (props: PermissionContentProps) => (
  <PermissionExplanation
    {...props}
    picture={motionPicture}
    headline={t(
      props.context === PermissionContext.CONTEXT_TRACKING
        ? 'permission.motion.permission_screen.headline_tracking'
        : 'permission.motion.permission_screen.headline',
    )}
    body={t('permission.motion.permission_screen.body')}
    buttonText={t(`permission.motion.permission_screen.button_accept_${props.isAndroid ? 'android' : 'ios'}`)}
  />
);

export const BluetoothPermission = (props: PermissionContentProps) => (
  <PermissionExplanation
    {...props}
    picture={bluetoothPicture}
    headline={t(`permission.bluetooth.permission_screen.${isForBeacon(props) ? 'headline_add_beacon' : 'headline'}`)}
    body={t(`permission.bluetooth.permission_screen.${isForBeacon(props) ? 'body_add_beacon' : 'body'}`)}
    buttonText={t('permission.bluetooth.permission_screen.button_accept')}
  />
);

export const NotificationPermission = (props: PermissionContentProps) => (
  <PermissionExplanation
    {...props}
    picture={notificationPicture}
    label={t('permission.label_notification_setup')}
    headline={getHeadlineTextForNotificationActionSheet(props.context)}
    body={getBodyTextForNotificationActionSheet(props.context)}
    buttonText={t(
      props.context === PermissionContext.CONTEXT_SETTINGS
        ? 'permission.notification.permission_screen.button_go_to_settings'
        : 'permission.notification.permission_screen.button_accept',
    )}
    skipText={props.dismissable ? t('permission.notification.permission_screen.button_cancel') : undefined}
  />
);

export const BatteryOptimizationPermission = (props: PermissionContentProps) => (
  <PermissionExplanation
    {...props}
    picture={batteryPicture}
    headline={t('permission.battery.permission_screen.headline')}
    body={t('permission.battery.permission_screen.body')}
    buttonText={t('permission.battery.permission_screen.button_accept')}
  />
);

export const BluetoothEnableConfiguration = (props: PermissionContentProps) => (
  <PermissionExplanation
    {...props}
    picture={enableBluetoothPicture}
    headline={t('permission.bluetooth_enable.permission_screen.headline')}
    body={t('permission.bluetooth_enable.permission_screen.body')}
    buttonText={t('permission.bluetooth_enable.permission_screen.button_accept')}
  />
);

export const LocationEnableConfiguration = (props: PermissionContentProps) => (
  <PermissionExplanation
    {...props}
    picture={enableLocationPicture}
    headline={t('permission.location_enable.permission_screen.headline')}
    body={t('permission.location_enable.permission_screen.body')}
    buttonText={t('permission.location_enable.permission_screen.button_accept')}
  />
);
