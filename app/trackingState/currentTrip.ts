import type { LiveRecord } from '../database/engine/types';
import type { TripRecord } from '../database/schemas/trip';
import { TrackingState } from '../database/trackingState';
import { START_TYPE } from '../database/tripCodes';
import { isRealmInitialized, TripDAO } from '../database/userDatabase';
import { getPlatform } from '../foundation/platformFacts';

/** Shorter trips, in thousandths of the trip's unit, are mostly false starts. */
const MIN_AUTO_TRACKED_DISTANCE = 400;

/** A trip that this platform records or recorded, and that has no end yet. */
const OPEN_GPS_TRIP = 'stopAt == null AND routeOrigin == $0';
const getGpsOrigin = () => `${getPlatform()}_gps`;

/** The trip that is being recorded, or that is being finalised. */
export function getCurrentTripId(): string | undefined {
  return TrackingState.get().currentTripId || undefined;
}

/** Found also after it was deleted: its recording goes on until it stops. */
export function getCurrentTrip(): LiveRecord<TripRecord> | undefined {
  const id = getCurrentTripId();
  return id && isRealmInitialized() ? TripDAO().get(id) : undefined;
}

export function getGpsTripWithoutStopDateById(tripId?: string | null): LiveRecord<TripRecord> | undefined {
  return TripDAO().getAll(`id == $1 AND ${OPEN_GPS_TRIP}`, getGpsOrigin(), tripId ?? '')[0];
}

/** Deleted ones included. */
export function getAllExpiredGpsTrips() {
  // Trips without an end stand before all others in this order. At most starts there is none, and one look tells so, while
  // the condition would go through the whole log.
  const [first] = TripDAO().getAll().sorted('stopAt').slice(0, 1);
  return first?.stopAt ? TripDAO().getEmptyResults() : TripDAO().getAll(OPEN_GPS_TRIP, getGpsOrigin());
}

export function getNumberOfAutoTrackedTripsSinceDate(date: Date): number {
  return TripDAO().getAll('startAt > $0 AND distance > $1 AND startedBy IN $2', date, MIN_AUTO_TRACKED_DISTANCE, [
    START_TYPE.DEVICE,
    START_TYPE.MOTION,
  ]).length;
}

/** The newest one, since a trip can be split more than once. */
export function getNewTripResultingFromSplitOfOriginal(tripId: string): LiveRecord<TripRecord> | undefined {
  return TripDAO().getAllActive().filtered('splitFromTripId == $0', tripId).sorted('createdAt', true)[0];
}
