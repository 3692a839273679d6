import { TrackingState } from '../database/trackingState';
import { isAutoTrackedTrip, STOP_TYPE } from '../database/tripCodes';
import { getLastValidRoutePoint } from '../domain/routePoints';
import type { Trip } from '../domain/tripQueries';
import { addBackgroundTimeout } from '../foundation/asyncHelpers';
import { now } from '../foundation/clock';
import { logError } from '../foundation/log';
import { LogItemType } from '../foundation/logItem';
import { notify } from '../foundation/logUtil';
import { nativeTracking } from '../platform/nativeTracking';
import * as TripLog from '../sensing/tripLog';
import { trySync } from '../sync/syncUtils';
import { getAllExpiredGpsTrips, getCurrentTripId, getGpsTripWithoutStopDateById } from '../trackingState/currentTrip';
import { TrackingFlow } from '../trackingState/trackingFlow';
import { checkForMissingLocationsInSQLlite, isLongSilence, mayDriveUnseen } from './missedLocations';
import { cancelTripMode } from './phoneMode';
import { cleanupRoute } from './routeCleanUp';
import { Inactivity } from './tripInactivity';
import { stopTrip } from './tripStop';

/** The location SDK may not answer. */
const WAIT_MILLIS = 20_000;

/**
 * Whether the current trip is to be recorded further after its process died. If not, it and all others that never ended
 * get their end.
 */
export async function checkForActiveTracking(): Promise<boolean> {
  const trip = getGpsTripWithoutStopDateById(getCurrentTripId());
  if (trip && (await shouldResumeTrip(trip))) {
    TrackingState.set({ tripValidated: trip.validated ?? false, startingDeviceId: trip.deviceId });
    return true;
  }
  await expireStaleTrips();
  return false;
}

async function shouldResumeTrip(trip: Trip): Promise<boolean> {
  if (wasSeenRecently(trip) || mayDriveUnseen(trip)) {
    return true;
  }
  // The phone may have recorded the rest of the drive. It belongs to the trip also when that is over: a trip that went on
  // for it the next morning would take in the next drive as well.
  try {
    await addBackgroundTimeout(checkForMissingLocationsInSQLlite(), WAIT_MILLIS, 'shouldResumeTrip');
  } catch (error) {
    logError(error, 'expiredTrips # shouldResumeTrip');
    notify(error);
  }
  if (wasSeenRecently(trip)) {
    return true;
  }
  TripLog.write(trip.id, LogItemType.DONT_RESTART);
  return false;
}

function wasSeenRecently({ route, startAt }: Trip): boolean {
  const seenAt = getLastValidRoutePoint(route)?.time ?? startAt;
  return Boolean(seenAt && !isLongSilence(seenAt, now()));
}

async function expireStaleTrips(): Promise<void> {
  const ids = stopAllExpiredTrips();
  // Before anything that takes time or fails: while a trip that has its end is the current one, no other can start. The
  // last process may have died just before this.
  const currentId = getCurrentTripId();
  if (currentId && !getGpsTripWithoutStopDateById(currentId)) {
    TrackingFlow.currentTripStale(currentId);
  }
  if (ids.length > 0) {
    await cancelTripMode();
    if (!nativeTracking().watchesInBackground()) {
      trySync();
    }
  }
}

/**
 * Gives the ids of the trips. None is deleted, and nobody is asked to review them. Only a phone that doesn't watch in the
 * background ends most noticed drives here: they wait for their review as at any other end.
 */
function stopAllExpiredTrips(): string[] {
  return [...getAllExpiredGpsTrips()].map((trip) => {
    if (trip.id === getCurrentTripId()) {
      Inactivity.currentTripStoppedAfterGettingStale();
    }
    const isUsualEnd = isAutoTrackedTrip(trip) && !nativeTracking().watchesInBackground();
    const stopType = isUsualEnd ? STOP_TYPE.MOTION : STOP_TYPE.MANUAL;
    if (trip.validated) {
      cleanupRoute(trip);
    }
    TripLog.write(trip.id, LogItemType.STOP_OLD);
    stopTrip(trip.id, stopType, true);
    return trip.id;
  });
}
