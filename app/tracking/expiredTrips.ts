import { TrackingState } from '../database/trackingState';
import { STOP_TYPE } from '../domain/tripCodes';
import type { Trip } from '../domain/tripQueries';
import { isAutoTrackedTrip } from '../domain/tripRules';
import { getConfig } from '../foundation/config';
import { hoursSince } from '../foundation/dates';
import { logError } from '../foundation/log';
import { LogItemType } from '../foundation/logItem';
import { notify } from '../foundation/logUtil';
import * as GeoLib from '../sensing/geoLib';
import { GeoLibConfiguration } from '../sensing/geoLibConfiguration';
import * as TripLog from '../sensing/tripLog';
import { getAllExpiredGpsTrips, getCurrentTripId, getGpsTripWithoutStopDateById } from './currentTrip';
import { getMissingLocations } from './missedLocations';
import { cleanupRoute } from './routeCleanUp';
import { getLastValidRoutePoint } from './routePoints';
import { TrackingFlow } from './trackingFlow';
import { Inactivity } from './tripInactivity';
import { stopTrip } from './tripStop';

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
  const seenAt = getLastValidRoutePoint(trip.route)?.time ?? trip.startAt;
  const isRecent = seenAt && hoursSince(seenAt) < getConfig().MAX_WAIT_HOURS_TO_RESTART_TRIP;
  if (isRecent || (await wasRecordedMeanwhile(trip))) {
    return true;
  }
  TripLog.write(trip.id, LogItemType.DONT_RESTART);
  return false;
}

async function wasRecordedMeanwhile(trip: Trip): Promise<boolean> {
  try {
    return getMissingLocations(trip, await GeoLib.getLocations()).length > 0;
  } catch (error) {
    logError(error, 'expiredTrips # wasRecordedMeanwhile');
    notify(error);
    return false;
  }
}

async function expireStaleTrips(): Promise<void> {
  const ids = stopAllExpiredTrips();
  if (ids.length > 0) {
    await GeoLibConfiguration.tripStartCanceled();
  }
  const currentId = getCurrentTripId();
  if (currentId && ids.includes(currentId)) {
    TrackingFlow.currentTripStale(currentId);
  }
}

/** Gives the ids of the trips. Nobody is asked to review them, and none is deleted. */
export function stopAllExpiredTrips(): string[] {
  return [...getAllExpiredGpsTrips()].map((trip) => {
    if (trip.id === getCurrentTripId()) {
      Inactivity.currentTripStoppedAfterGettingStale();
    }
    if (trip.validated && isAutoTrackedTrip(trip)) {
      cleanupRoute(trip);
    }
    TripLog.write(trip.id, LogItemType.STOP_OLD);
    stopTrip(trip.id, STOP_TYPE.MANUAL, true);
    return trip.id;
  });
}
