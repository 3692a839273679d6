import { roundDegrees, routePoint } from '../database/routePoints';
import type { TripRecord } from '../database/schemas/trip';
import { LocationInvalidType } from '../database/tripCodes';
import { TripDAO } from '../database/userDatabase';
import { getConvertedDistance } from '../domain/distanceUnits';
import { getLocationInvalidType, isLocationValid, isTooClose } from '../domain/locationValidation';
import { calculateReimbursement, getReimbursementRate } from '../domain/reimbursement';
import type { Trip } from '../domain/tripQueries';
import { getVehicle } from '../domain/vehicles';
import { logError } from '../foundation/log';
import { ProcessingTracker } from '../foundation/processingTracker';
import type { SdkLocation } from '../platform/locationSdk.types';
import { processState } from '../platform/processState';
import { getCurrentTrip } from '../trackingState/currentTrip';
import { addPoint, getGrowingRoute, getLengthWith, leaveOutStray, type NewPoint } from './growingRoute';
import { getActivityNote, isActivityKnown } from './locationActivity';
import { setPlaceholder } from './placeholders';
import { findStartLocationId } from './tripCreation';
import { Inactivity } from './tripInactivity';
import { countAsDriveIfFarEnough } from './whatCountsAsDrive';

/** `invalid` tells why the location doesn't count. */
type Classified = SdkLocation & { invalid?: number; note?: string };

/** A look-up that never ended keeps others out for as many seconds. */
const STALE_LOOKUP_SECONDS = 120;

const memory = processState(() => ({ lookup: undefined as ProcessingTracker | undefined }));

/** Called with every location that the phone records during a trip, however late, doubled or wrong. */
export function updateCurrentTripWithIncomingLocation(location: SdkLocation): void {
  const trip = getCurrentTrip();
  if (!trip || trip.stopAt || trip.deletedAt || location.sample || !isLocationValid(location)) {
    return;
  }
  const classified = isKnown(location, trip) ? { ...location } : addLocation(location, trip);
  countAsDriveIfFarEnough(trip, classified).catch((error) => logError(error, 'routeGrowth # countAsDriveIfFarEnough'));
  setStartLocationPlaceholder(trip).catch((error) => logError(error, 'routeGrowth # setStartLocationPlaceholder'));
  if (isActivityKnown(location.activity)) {
    Inactivity.activityRegistered(location.activity);
  }
}

/** A phone that has no new position tells the last one again, with whatever else is new. */
function isKnown({ uuid, timestamp, coords }: SdkLocation, trip: Trip): boolean {
  const { ids, newest } = getGrowingRoute(trip);
  return (
    ids.has(uuid) ||
    (newest !== undefined &&
      (newest.lat === roundDegrees(coords.latitude) ||
        newest.lon === roundDegrees(coords.longitude) ||
        newest.time?.getTime() === new Date(timestamp).getTime()))
  );
}

/** What was already found wrong with a location stays wrong. */
function addLocation(location: Classified, trip: Trip): Classified {
  const { newestValid } = getGrowingRoute(trip);
  const classified: Classified = {
    ...location,
    note: getActivityNote(location),
    invalid: newestValid && isTooClose(newestValid, location) ? LocationInvalidType.TOO_FREQUENT : location.invalid,
  };
  classified.invalid = getLocationInvalidType(classified, undefined, newestValid) ?? classified.invalid;
  const point = routePoint(classified) as NewPoint;
  leaveOutStray(trip, point);
  const length = getLengthWith(trip, point);
  const distance = getTripDistance(trip, length);
  const isStart = !newestValid && !point.invalid;
  const startLocationId = isStart
    ? (trip.startLocationId ?? findStartLocationId(location, trip.vehicleId) ?? null)
    : null;
  TripDAO().set(trip, () => {
    addPoint(trip, point, length);
    trip.reimbursementSubunit = getNewReimbursementFromDistance(trip, distance);
    trip.distance = distance;
    if (isStart) {
      Object.assign(trip, { startLat: point.lat, startLon: point.lon, startLocationId });
    }
  });
  return classified;
}

/** `length` is in metres. A trip without a vehicle has no unit, and no distance until it has one. */
export function getTripDistance({ vehicleId }: Pick<TripRecord, 'vehicleId'>, length: number): number {
  return getConvertedDistance(length, getVehicle(vehicleId)?.distanceUnit);
}

export function getNewReimbursementFromDistance(trip: TripRecord, distance: number): number | null {
  const rate = distance === trip.distance ? 0 : getReimbursementRate(trip);
  return rate ? calculateReimbursement(distance, rate) : trip.reimbursementSubunit;
}

/** One look-up at a time, since every location asks for it. */
export async function setStartLocationPlaceholder(trip: Trip): Promise<void> {
  memory.lookup ??= new ProcessingTracker(STALE_LOOKUP_SECONDS);
  const { lookup } = memory;
  if (lookup.isProcessing()) {
    return;
  }
  lookup.setProcessing();
  try {
    await setPlaceholder(trip, 'startLocationPlaceholder');
  } finally {
    lookup.clear();
  }
}
