import { requestDeviceLocationEnabled } from '../foundation/deviceFacts';
import * as JVBridge from '../foundation/jvBridge';
import { logError } from '../foundation/log';
import { hasPhone, isAndroid } from '../foundation/platformFacts';
import { showBatteryOptimizationSettings } from '../locationSdk/geoLib';
import { openExternalLink } from '../navigation/externalLinks';
import { BATTERY_OPTIMIZATION_ARTICLE_ID, openHelpCenterArticle } from '../navigation/helpCenterUtil';
import {
  showLocationGrantAlwaysIfAppropriateAndroid,
  showLocationGrantAlwaysInSettingsIfAppropriateIOS,
} from '../permissions/permissionAlerts';
import {
  canAskForLocationAlwaysPermission,
  canAskForLocationPermission,
  canAskForPermission,
  grantedOrIrrelevant,
  type PermissionInfo,
} from '../permissions/permissions';
import {
  requestAlwaysLocationPermission,
  requestBluetoothPermission,
  requestMotionPermission,
  requestWhenInUseLocationPermission,
} from '../permissions/systemPrompts';
import { permissions } from '../platform/permissions';
import type { PermissionStatus } from '../platform/permissions.types';
import { logButtonPressedEvent } from '../telemetry/analytics';
import type { TrackingHealthSettings } from '../telemetry/deviceStateEvents';

export type TrackingHealthConfigurationCallbacks = ReturnType<typeof getTrackingHealthConfigurationCallbacks>;

/**
 * What the buttons beside the problems do. `reload` updates the list after a change that the user makes without leaving
 * the app.
 */
export function getTrackingHealthConfigurationCallbacks(
  settings: TrackingHealthSettings | undefined,
  context: string,
  reload: () => void,
) {
  async function goToSettings(): Promise<void> {
    logButtonPressedEvent('open_settings', context);
    try {
      await permissions().openSettings();
    } catch (error) {
      logError(error, 'trackingHealth # goToSettings');
    }
  }

  async function ask(status: string | undefined, request: () => Promise<PermissionStatus>): Promise<void> {
    if (!canAskForPermission(status) || (await request()) === 'blocked') {
      await goToSettings();
    } else {
      reload();
    }
  }

  return {
    async configureLocationPermission(): Promise<void> {
      const current = settings?.locationPermission as PermissionInfo['Location'] | undefined;
      if (!current || !canAskForLocationPermission(current)) {
        return goToSettings();
      }
      if (canAskForLocationAlwaysPermission(current)) {
        const status = await requestAlwaysLocationPermission();
        // Only the answer to a request shows that Android no longer asks the user.
        if (status === 'blocked' && isAndroid()) {
          return goToSettings();
        }
      } else {
        const status = await requestWhenInUseLocationPermission();
        if (status === 'blocked') {
          return goToSettings();
        }
        if (grantedOrIrrelevant(status) && hasPhone()) {
          await showLocationGrantAlwaysInSettingsIfAppropriateIOS();
          await showLocationGrantAlwaysIfAppropriateAndroid();
        }
      }
      reload();
    },
    configureMotionPermission: () => ask(settings?.motionPermission, requestMotionPermission),
    configureBluetoothPermission: () => ask(settings?.bluetoothPermission, requestBluetoothPermission),
    async configureLowPowerMode(): Promise<void> {
      await (isAndroid() ? JVBridge.navigateToBatterySaverSettings() : goToSettings());
    },
    configurePreciseLocation: goToSettings,
    configureBackgroundRefresh: goToSettings,
    async configureBatteryOptimization(showAsWarning: boolean): Promise<void> {
      if (showAsWarning) {
        await openHelpCenterArticle(BATTERY_OPTIMIZATION_ARTICLE_ID);
      } else if (!(await JVBridge.requestDisableBatteryOptimization())) {
        await showBatteryOptimizationSettings();
      }
    },
    async configureLocationEnabledState(): Promise<void> {
      await requestDeviceLocationEnabled();
      reload();
    },
    async configureBluetoothEnabledState(): Promise<void> {
      await (isAndroid() ? JVBridge.requestEnableBluetooth() : goToSettings());
    },
    async configureAppVersion(): Promise<void> {
      const url = settings?.appVersionUpdate?.appUpdateUrl;
      if (url) {
        openExternalLink(url);
      }
    },
  };
}
