import { isAutoTrackingEnabled } from '../domain/autoTracking/trackingSettings';
import { EventEmitter } from '../foundation/eventEmitter';
import { logError } from '../foundation/log';
import { LogItemType } from '../foundation/logItem';
import { conlogTracking } from '../foundation/logUtil';
import * as GeoLib from '../locationSdk/geoLib';
import {
  disableLocationStreamingIfNecessary,
  enableLocationStreamingIfNecessary,
  initLocationDataStreaming,
  isStreaming,
  removeUser,
} from '../locationSdk/locationStreaming';
import { LOG_LEVEL_OFF, LOG_LEVEL_VERBOSE } from '../platform/locationSdk.types';
import { setIsDriving } from '../trackingState/drivingState';
import { TrackingFlow } from '../trackingState/trackingFlow';
import { DeferredTrackingState } from './deferredTrackingState';
import { getFullConfig, getNotification } from './geoLibOptions';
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
    const isTripUnderWay = TrackingFlow.isInitiatingOrTracking();
    await GeoLib.setConfig({
      ...getFullConfig(monitoring),
      preventSuspend: isTripUnderWay,
      showsBackgroundLocationIndicator: isTripUnderWay,
      autoSync: isStreaming(isTripUnderWay),
    });
  }

  async userLogout(): Promise<void> {
    logCall('userLogout');
    // The SDK keeps where somebody was until the next trip ends, which may be another person's.
    await takeAll(removeUser, stopSdk, GeoLib.destroyLocations);
  }

  /** While the app watches for drives the SDK runs already, unless the phone or an earlier failure stopped it. */
  async tripStartRequested(): Promise<void> {
    logCall('tripStartRequested');
    await takeAll(
      () => setLocationMonitoringStatus(true),
      async () => {
        if (!isAutoTrackingEnabled() || !(await isSdkStarted())) {
          await startSdk();
        }
      },
    );
  }

  async tripStarted(): Promise<void> {
    logCall('tripStarted');
    enableLocationStreamingIfNecessary();
    await enterTripMode();
  }

  async tripStartCanceled(): Promise<void> {
    logCall('tripStartCanceled');
    await takeAll(
      () => setLocationMonitoringStatus(false),
      () => this.stopUnlessAutoTracking('tripStartCanceled'),
    );
  }

  /** After a restart of the app, which may have changed the SDK's settings. Never rejects. */
  async tripResumed(tripId: string): Promise<void> {
    logCall('tripResumed');
    try {
      await takeAll(
        () => setLocationMonitoringStatus(true),
        async () => {
          if (!(await isSdkStarted())) {
            TripLog.write(tripId, LogItemType.RESTART_BACKGROUND_GEOLOCATION);
            await startSdk();
          }
        },
        () => this.tripStarted(),
      );
    } catch (error) {
      logError(error, 'geoLibConfiguration # tripResumed');
    }
  }

  async tripStopped(): Promise<void> {
    logCall('tripStopped');
    disableLocationStreamingIfNecessary();
    await takeAll(() => setLocationMonitoringStatus(false), leaveTripMode);
  }

  async deferredTripInitiated(): Promise<void> {
    logCall('deferredTripInitiated');
    await holdPhoneAwake(true);
  }

  async deferredTripCancelled(): Promise<void> {
    logCall('deferredTripCancelled');
    await holdPhoneAwake(TrackingFlow.isInitiatingOrTracking());
  }

  async motionTrackingEnabled(): Promise<void> {
    logCall('motionTrackingEnabled');
    await startMonitoring();
  }

  async beaconTrackingEnabled(): Promise<void> {
    logCall('beaconTrackingEnabled');
    await startMonitoring();
  }

  async beaconTrackingEnabledOnAppStartup(): Promise<void> {
    logCall('beaconTrackingEnabledOnAppStartup');
    await startMonitoring();
  }

  async motionTrackingDisabled(): Promise<void> {
    logCall('motionTrackingDisabled');
    await this.stopMonitoring('motionTrackingDisabled');
  }

  async beaconTrackingDisabled(): Promise<void> {
    logCall('beaconTrackingDisabled');
    await this.stopMonitoring('beaconTrackingDisabled');
  }

  /** The phone goes on watching, and says for what. */
  async pauseChanged(): Promise<void> {
    logCall('pauseChanged');
    if (isAutoTrackingEnabled()) {
      await showMonitoringNotification();
    }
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
    if (!TrackingFlow.isInitiatingOrTracking()) {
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

/** Where the SDK doesn't tell, it is started once more, which does no harm. */
async function isSdkStarted(): Promise<boolean> {
  try {
    return (await GeoLib.getState()).enabled;
  } catch (error) {
    logError(error, 'geoLibConfiguration # isSdkStarted');
    return false;
  }
}

/** The native module learns first what it is to watch. */
async function startSdk(): Promise<void> {
  await takeAll(
    () =>
      updateTrackingPreferences({
        locationMonitoringActive: TrackingFlow.isInitiatingOrTracking(),
        drivingDetectionActive: true,
        activityChangeMonitoringActive: DeferredTrackingState.isMonitoringActivityChanges(),
        speedMonitoringActive: false,
      }),
    GeoLib.start,
  );
}

async function stopSdk(): Promise<void> {
  // Nothing tells any more when the drive ends.
  setIsDriving(false);
  await takeAll(
    () =>
      updateTrackingPreferences({
        locationMonitoringActive: false,
        drivingDetectionActive: false,
        activityChangeMonitoringActive: false,
        speedMonitoringActive: false,
      }),
    GeoLib.stop,
  );
}

async function enterTripMode(): Promise<void> {
  await takeAll(
    () => GeoLib.changePace(true),
    () =>
      GeoLib.setConfig({
        preventSuspend: true,
        showsBackgroundLocationIndicator: true,
        ...(isAutoTrackingEnabled() && { notification: getNotification(false) }),
      }),
  );
}

async function leaveTripMode(): Promise<void> {
  await takeAll(
    () => GeoLib.setConfig({ preventSuspend: false, showsBackgroundLocationIndicator: false }),
    async () => {
      if (isAutoTrackingEnabled()) {
        await showMonitoringNotification();
      } else if ((await GeoLib.getState()).enabled) {
        await stopSdk();
      }
    },
  );
}

/** For a trip that a beacon may start soon. */
async function holdPhoneAwake(isAwake: boolean): Promise<void> {
  await takeAll(
    () => setLocationMonitoringStatus(isAwake),
    () => GeoLib.setConfig({ preventSuspend: isAwake }),
  );
}

/** Never rejects: it only tells what the phone does. */
async function showMonitoringNotification(): Promise<void> {
  try {
    if (!TrackingFlow.isInitiatingOrTracking()) {
      await GeoLib.setConfig({ notification: getNotification(true) });
    }
  } catch (error) {
    logError(error, 'geoLibConfiguration # showMonitoringNotification');
  }
}

async function startMonitoring(): Promise<void> {
  if (isAutoTrackingEnabled()) {
    await showMonitoringNotification();
    await startSdk();
  }
}

/** A step that fails keeps none of the others from being taken. The first failure then reaches the caller. */
async function takeAll(...steps: (() => Promise<unknown>)[]): Promise<void> {
  const failures: unknown[] = [];
  for (const step of steps) {
    try {
      await step();
    } catch (error) {
      failures.push(error);
    }
  }
  if (failures.length > 0) {
    throw failures[0];
  }
}
