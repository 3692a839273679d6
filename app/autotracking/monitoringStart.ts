import { isAutoTrackingGlobalSwitchOnOrPaused } from '../domain/autoTracking/trackingSettings';
import { initiateMotionMonitoring } from '../foundation/jvBridge';
import { logError } from '../foundation/log';
import { isBrowser, isIos } from '../foundation/platformFacts';
import { t } from '../localization/translations';
import { sendAutoTrackingDisabledDueToInsufficientPermissionsNotification } from '../notifications/tripNotifications';
import {
  canAskForPermission,
  getBluetoothPermissionStatus,
  getLocationPermissionStatus,
  getTrackingPermissionsStatus,
  grantedOrIrrelevant,
  isNotificationPermissionEnabled,
} from '../permissions/permissions';
import { alerts } from '../platform/alerts';
import { beaconMonitoringIntent } from '../sensing/beaconRegions';
import { GeoLibConfiguration } from '../sensing/geoLibConfiguration';
import { logAutoTrackingDisabledOnAppStartup } from '../telemetry/events';
import { getConfiguredMethods } from './autoTrackingSwitch';
import { toggleAutoTrackingOff } from './autoTrackingToggle';

/**
 * The phone forgets what it monitors for an app that was closed. Where the person has taken back a permission, auto
 * tracking is switched off and says so, since it would miss trips in silence.
 */
export async function enableAutoTrackingOnAppStartupIfNecessary(): Promise<void> {
  if (!isAutoTrackingGlobalSwitchOnOrPaused()) {
    return;
  }
  const mayTrack = await mayMonitor();
  const { motion, beacon } = mayTrack ? getConfiguredMethods() : {};
  const mayUseBluetooth = beacon ? grantedOrIrrelevant(await getBluetoothPermissionStatus()) : undefined;
  if (!motion && !mayUseBluetooth) {
    // What ran before the restart goes on by itself.
    toggleAutoTrackingOff().catch(logFailure);
    await tellThatItIsOff();
    logAutoTrackingDisabledOnAppStartup(motion, beacon, mayTrack, mayUseBluetooth);
    return;
  }
  if (motion) {
    startMotionMonitoring();
  }
  if (mayUseBluetooth) {
    beaconMonitoringIntent();
  }
  if (beacon) {
    GeoLibConfiguration.beaconTrackingEnabledOnAppStartup().catch(logFailure);
  }
}

/** Who has moved to another iPhone finds the log there, and the app without any permission, also for notifications. */
async function tellThatItIsOff(): Promise<void> {
  if (await isNotificationPermissionEnabled()) {
    sendAutoTrackingDisabledDueToInsufficientPermissionsNotification();
  } else {
    alerts().show(
      t('auto-tracking.turned_off_insufficient_permissions_title'),
      t('auto-tracking.turned_off_insufficient_permissions_text'),
    );
  }
}

/** The native side noticed that nothing watches for beacons any more. */
export async function recoverFromInactiveBeaconMonitoring(): Promise<void> {
  if (
    isAutoTrackingGlobalSwitchOnOrPaused() &&
    (await getTrackingPermissionsStatus()) &&
    getConfiguredMethods().beacon &&
    grantedOrIrrelevant(await getBluetoothPermissionStatus())
  ) {
    beaconMonitoringIntent();
  }
}

/** A browser that allowed the position for one visit asks again as soon as the app looks for drives. */
async function mayMonitor(): Promise<boolean> {
  const status = await getLocationPermissionStatus();
  return grantedOrIrrelevant(status) || (isBrowser() && canAskForPermission(status));
}

function startMotionMonitoring(): void {
  if (isIos()) {
    GeoLibConfiguration.motionTrackingEnabled().catch(logFailure);
  } else {
    initiateMotionMonitoring();
  }
}

function logFailure(error: unknown): void {
  logError(error, 'monitoringStart # enableAutoTrackingOnAppStartupIfNecessary');
}
