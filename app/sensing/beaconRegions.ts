import { isBeaconTrackingEnabled } from '../domain/autoTracking/trackingSettings';
import { getRegionsForMonitoring } from '../domain/beaconDevices';
import { getAWithoutB, isSameBeacon } from '../domain/beaconUtil';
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

/** Has the phone watch for the beacons that the person has now, and for no others. Never rejects. */
export async function syncMonitoredRegions(): Promise<void> {
  try {
    const wanted = getRegionsForMonitoring();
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
