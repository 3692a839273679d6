import { isAutoTrackingEnabled } from '../autotracking/trackingSettings';
import { EventEmitter } from '../foundation/eventEmitter';
import { logError } from '../foundation/log';
import { LogItemType } from '../foundation/logItem';
import { conlogTracking } from '../foundation/logUtil';
import { LOG_LEVEL_OFF, LOG_LEVEL_VERBOSE } from '../platform/locationSdk.types';
import { isInitiatingOrTracking } from '../tracking/trackingFlowState';
import { DeferredTrackingState } from './deferredTrackingState';
import * as GeoLib from './geoLib';
import { getFullConfig, getNotification } from './geoLibOptions';
import {
  disableLocationStreamingIfNecessary,
  enableLocationStreamingIfNecessary,
  initLocationDataStreaming,
  isStreaming,
  removeUser,
} from './locationStreaming';
import { setLocationMonitoringStatus, updateTrackingPreferences } from './nativeTrackingBridge';
import * as TripLog from './tripLog';

/**
 * Decides what the location SDK and the native tracking module do at each moment: off, watching for drives, or recording
 * a trip. Keeps no state: each decision reads the settings, the trip and the SDK anew.
 */
class GeoLibConfigurationEmitter extends EventEmitter<{ motionMonitoringSwitchedOff: undefined }> {
  /** Once per process. Never rejects. */
  async initialize(): Promise<void> {
    logCall('initialize');
    try {
      await initLocationDataStreaming();
    } catch (error) {
      logError(error, 'geoLibConfiguration # initialize');
    }
  }

  /** `monitoring`: the app watches for drives and records none. A login can also come in the middle of a trip. */
  async userLogin(monitoring: boolean): Promise<void> {
    logCall('userLogin');
    const isTripUnderWay = isInitiatingOrTracking();
    await GeoLib.setConfig({
      ...getFullConfig(monitoring),
      preventSuspend: isTripUnderWay,
      showsBackgroundLocationIndicator: isTripUnderWay,
      autoSync: isStreaming(isTripUnderWay),
    });
  }

  async userLogout(): Promise<void> {
    logCall('userLogout');
    await removeUser();
    await stopSdk();
    // The SDK keeps where somebody was until the next trip ends, which may be another person's.
    await attempt('userLogout', GeoLib.destroyLocations);
  }

  /** While the app watches for drives the SDK runs already, unless the phone or an earlier failure stopped it. */
  async tripStartRequested(): Promise<void> {
    logCall('tripStartRequested');
    await setLocationMonitoringStatus(true);
    await attempt('tripStartRequested', async () => {
      if (!isAutoTrackingEnabled() || !(await GeoLib.getState()).enabled) {
        await startSdk();
      }
    });
  }

  async tripStarted(): Promise<void> {
    logCall('tripStarted');
    enableLocationStreamingIfNecessary();
    await enterTripMode();
  }

  async tripStartCanceled(): Promise<void> {
    logCall('tripStartCanceled');
    await setLocationMonitoringStatus(false);
    await this.stopUnlessAutoTracking('tripStartCanceled');
  }

  /** After a restart of the app, which may have changed the SDK's settings. Never rejects. */
  async tripResumed(tripId: string): Promise<void> {
    logCall('tripResumed');
    try {
      await setLocationMonitoringStatus(true);
      if (!(await GeoLib.getState()).enabled) {
        await startSdk();
        TripLog.write(tripId, LogItemType.RESTART_BACKGROUND_GEOLOCATION);
      }
      enableLocationStreamingIfNecessary();
      await enterTripMode();
    } catch (error) {
      logError(error, 'geoLibConfiguration # tripResumed');
    }
  }

  async tripStopped(): Promise<void> {
    logCall('tripStopped');
    await setLocationMonitoringStatus(false);
    disableLocationStreamingIfNecessary();
    const { enabled, preventSuspend, showsBackgroundLocationIndicator } = await GeoLib.getState();
    if (preventSuspend) {
      await GeoLib.setConfig({ preventSuspend: false });
    }
    if (showsBackgroundLocationIndicator) {
      await GeoLib.setConfig({ showsBackgroundLocationIndicator: false });
    }
    if (!enabled) {
      return;
    }
    if (isAutoTrackingEnabled()) {
      await attempt('tripStopped', showMonitoringNotification);
    } else {
      await stopSdk();
    }
  }

  async deferredTripInitiated(): Promise<void> {
    logCall('deferredTripInitiated');
    await setLocationMonitoringStatus(true);
    await GeoLib.setConfig({ preventSuspend: true });
  }

  async deferredTripCancelled(): Promise<void> {
    logCall('deferredTripCancelled');
    const isTripUnderWay = isInitiatingOrTracking();
    await setLocationMonitoringStatus(isTripUnderWay);
    await GeoLib.setConfig({ preventSuspend: isTripUnderWay });
  }

  async motionTrackingEnabled(): Promise<void> {
    logCall('motionTrackingEnabled');
    await startMonitoring('motionTrackingEnabled');
  }

  async beaconTrackingEnabled(): Promise<void> {
    logCall('beaconTrackingEnabled');
    await startMonitoring('beaconTrackingEnabled');
  }

  async beaconTrackingEnabledOnAppStartup(): Promise<void> {
    logCall('beaconTrackingEnabledOnAppStartup');
    await startMonitoring('beaconTrackingEnabledOnAppStartup');
  }

  async motionTrackingDisabled(): Promise<void> {
    logCall('motionTrackingDisabled');
    await this.stopMonitoring('motionTrackingDisabled');
  }

  async beaconTrackingDisabled(): Promise<void> {
    logCall('beaconTrackingDisabled');
    await this.stopMonitoring('beaconTrackingDisabled');
  }

  async activateLogging(): Promise<void> {
    logCall('activateLogging');
    await GeoLib.setConfig({ logMaxDays: 7, logLevel: LOG_LEVEL_VERBOSE });
  }

  async deactivateLogging(): Promise<void> {
    logCall('deactivateLogging');
    await GeoLib.setConfig({ logMaxDays: 3, logLevel: LOG_LEVEL_OFF });
  }

  /** A trip under way needs the SDK to its end, which then stops it. */
  private async stopMonitoring(operation: string): Promise<void> {
    if (!isInitiatingOrTracking()) {
      await this.stopUnlessAutoTracking(operation);
    }
  }

  private async stopUnlessAutoTracking(operation: string): Promise<void> {
    if (isAutoTrackingEnabled()) {
      return;
    }
    try {
      this.notifyListeners('motionMonitoringSwitchedOff');
    } catch (error) {
      logError(error, `geoLibConfiguration # ${operation}`);
    }
    await stopSdk();
  }
}

export const GeoLibConfiguration = new GeoLibConfigurationEmitter(['motionMonitoringSwitchedOff']);

function logCall(operation: string): void {
  conlogTracking(`GeoLibConf # ${operation}`);
}

/** The native module learns first what it is to watch. */
async function startSdk(): Promise<void> {
  await updateTrackingPreferences({
    locationMonitoringActive: isInitiatingOrTracking(),
    drivingDetectionActive: true,
    activityChangeMonitoringActive: DeferredTrackingState.isMonitoringActivityChanges(),
    speedMonitoringActive: false,
  });
  await GeoLib.start();
}

async function stopSdk(): Promise<void> {
  await updateTrackingPreferences({
    locationMonitoringActive: false,
    drivingDetectionActive: false,
    activityChangeMonitoringActive: false,
    speedMonitoringActive: false,
  });
  await GeoLib.stop();
}

async function enterTripMode(): Promise<void> {
  await GeoLib.changePace(true);
  await GeoLib.setConfig({ preventSuspend: true });
  await GeoLib.setConfig({ showsBackgroundLocationIndicator: true });
  if (isAutoTrackingEnabled()) {
    await GeoLib.setConfig({ notification: getNotification(false) });
  }
}

async function showMonitoringNotification(): Promise<void> {
  if (!isInitiatingOrTracking()) {
    await GeoLib.setConfig({ notification: getNotification(true) });
  }
}

async function startMonitoring(operation: string): Promise<void> {
  if (isAutoTrackingEnabled()) {
    await attempt(operation, showMonitoringNotification);
    await startSdk();
  }
}

async function attempt(operation: string, work: () => Promise<void>): Promise<void> {
  try {
    await work();
  } catch (error) {
    logError(error, `geoLibConfiguration # ${operation}`);
  }
}
