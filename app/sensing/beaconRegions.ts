import { isBeaconTrackingEnabled } from '../domain/autoTracking/trackingSettings';
import { getRegionsForMonitoring } from '../domain/beaconDevices';
import { getAWithoutB, isSameBeacon } from '../domain/beaconUtil';
import { getDeviceOfRunningTrip } from '../domain/nearbyDevices';
import { logError } from '../foundation/log';
import { conlogIBeacon } from '../foundation/logUtil';
import { ProcessingTracker } from '../foundation/processingTracker';
import { isIBeaconMinimumArray } from '../foundation/typeGuards';
import { processState } from '../platform/processState';
import { userSessionMemory } from '../store/userSessionMemory';
import { notifyRequestStateForRegionEventFromBeaconModule } from '../telemetry/assistedBeaconTracking';
import * as beaconLib from './beaconLib';
import { requestStateForRegionWithRetries, setupBeaconEventListenersIfNecessary } from './beaconRegionStates';

const STALE_INTENT_SECONDS = 45;

const memory = processState(() => ({ intent: undefined as ProcessingTracker | undefined }));

/** Brings monitoring up, or refreshes it, and finds out which beacons are in range. Never rejects. */
export async function beaconMonitoringIntent(): Promise<void> {
  memory.intent ??= new ProcessingTracker(STALE_INTENT_SECONDS);
  const { intent } = memory;
  if (intent.isProcessing()) {
    conlogIBeacon('beaconMonitoringIntent runs already', { since: intent.getMostRecentProcessingStart() });
    return;
  }
  if (!userSessionMemory.get().userDataSynced && !isBeaconTrackingEnabled()) {
    return;
  }
  intent.setProcessing();
  const startedAt = intent.getMostRecentProcessingStart();
  try {
    setupBeaconEventListenersIfNecessary();
    await beaconLib.configureMonitoring();
    await syncMonitoredRegions();
    notifyRequestStateForRegionEventFromBeaconModule();
    await requestStateForRegionWithRetries();
  } catch (error) {
    logError(error, 'beaconRegions # beaconMonitoringIntent');
  } finally {
    // An intent that took too long has been followed by another, which clears its own.
    if (intent.getMostRecentProcessingStart() === startedAt) {
      intent.clear();
    }
  }
}

/** Beacons start no more trips. That of the running trip is watched to its end. */
export async function stopMonitoring(): Promise<void> {
  if (getDeviceOfRunningTrip()) {
    await syncMonitoredRegions(() => getRegionsForMonitoring([]));
  } else {
    beaconLib.stopMonitoring();
  }
}

/** What was watched only for the trip that has ended is watched no longer. */
export async function forgetRegionOfTrip(): Promise<void> {
  await (isBeaconTrackingEnabled() ? syncMonitoredRegions() : stopMonitoring());
}

/** Has the phone watch for the beacons that the person has now, and for no others. Never rejects. */
export async function syncMonitoredRegions(getWanted = () => getRegionsForMonitoring()): Promise<void> {
  try {
    const wanted = getWanted();
    const monitored = await beaconLib.getMonitoredRegions();
    if (!isIBeaconMinimumArray(wanted) || !isIBeaconMinimumArray(monitored)) {
      return;
    }
    await Promise.all(getAWithoutB(monitored, wanted, isSameBeacon).map(beaconLib.stopMonitoringRegion));
    await Promise.all(getAWithoutB(wanted, monitored, isSameBeacon).map(beaconLib.startMonitoringRegion));
  } catch (error) {
    logError(error, 'beaconRegions # syncMonitoredRegions');
    beaconLib.logBeaconError(error, 'syncMonitoredRegions');
  }
}
