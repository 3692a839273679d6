import { routePoint } from '../database/routePoints';
import type { TripRecord } from '../database/schemas/trip';
import { TrackingState } from '../database/trackingState';
import { LocationInvalidType, START_TYPE } from '../database/tripCodes';
import { TripDAO } from '../database/userDatabase';
import { getDistanceFromRoute } from '../domain/distances';
import { getLocationInvalidType } from '../domain/locationValidation';
import { isStray } from '../domain/speedChecks';
import type { Trip } from '../domain/tripQueries';
import { LogItemType } from '../foundation/logItem';
import * as GeoLib from '../locationSdk/geoLib';
import type { SdkLocation } from '../platform/locationSdk.types';
import * as TripLog from '../sensing/tripLog';
import { logRecoveredLocations } from '../telemetry/events';
import { getCurrentTrip } from '../trackingState/currentTrip';
import {
  getDeviceTrackingValidationDistance,
  getMotionTrackingValidationDistance,
} from '../trackingState/startTrackingData';
import { followClock } from './clockChanges';
import { addPoints, getGrowingRoute, invalidatePointsAfter, type LatestPoint, type NewPoint } from './growingRoute';
import { isLocationActivityConfidentlyMoving } from './locationActivity';
import { getNewReimbursementFromDistance, getTripDistance } from './routeGrowth';

/**
 * Brings into the trip what the phone recorded, until `endedAt` if given, while the app was not told, or was dead. Fails
 * when that can't be read.
 */
export async function checkForMissingLocationsInSQLlite(endedAt?: Date): Promise<void> {
  if (!getCurrentTrip()?.startAt) {
    return;
  }
  const recorded = await GeoLib.getLocations();
  followClock();
  const trip = getCurrentTrip();
  if (!trip || trip.stopAt || trip.deletedAt) {
    return;
  }
  const locations = getMissingLocations(trip, recorded).filter(
    ({ timestamp }) => !endedAt || new Date(timestamp) <= endedAt,
  );
  if (locations.length > 0) {
    logRecoveredLocations(trip.id, locations.length);
    const data = { message: 'getLocations diff', count: locations.length };
    TripLog.write(trip.id, LogItemType.BACKGROUND_GEOLOCATION, data);
    addMultipleLocations(locations, trip);
  }
}

/**
 * Those recorded since the trip's start that its route lacks. Positions can have a time of their own, which the route
 * doesn't follow: that of the known ones around them tells the difference.
 */
function getMissingLocations(trip: Trip, recorded: readonly SdkLocation[]): SdkLocation[] {
  const { startAt, route } = trip;
  const { ids } = getGrowingRoute(trip);
  const sinceStart = recorded.slice(
    Math.max(
      0,
      recorded.findIndex(({ uuid }) => ids.has(uuid)),
    ),
  );
  if (!startAt || sinceStart.every(({ uuid }) => ids.has(uuid))) {
    return [];
  }
  const times = new Map(route.map(({ id, time }) => [id, time?.getTime()]));
  const missing: SdkLocation[] = [];
  let difference = 0;
  for (const location of sinceStart) {
    const { uuid, timestamp } = location;
    const time = Date.parse(timestamp);
    if (ids.has(uuid)) {
      difference = (times.get(uuid) ?? time) - time;
    } else if (time + difference > startAt.getTime()) {
      missing.push(difference ? { ...location, timestamp: new Date(time + difference).toISOString() } : location);
    }
  }
  return missing;
}

export function addMultipleLocations(locations: readonly SdkLocation[], trip: Trip): void {
  if (trip.stopAt || locations.length === 0) {
    return;
  }
  const points = classify(locations, trip);
  const { firstInactivity } = TrackingState.get();
  if (firstInactivity && locations.some((location) => isMovingSince(firstInactivity, location))) {
    TrackingState.set({ firstInactivity: null });
  }
  TripDAO().set(trip, () => {
    addPoints(trip, points);
    leaveOutStrays(trip.route);
    const { length, isDrive } = judgeDrive(trip);
    const distance = getTripDistance(trip, length);
    trip.reimbursementSubunit = getNewReimbursementFromDistance(trip, distance);
    trip.distance = distance;
    trip.validated = trip.validated || isDrive;
  });
  if (trip.validated) {
    TrackingState.set({ tripValidated: true });
  }
}

function leaveOutStrays(route: TripRecord['route']): void {
  const valid = route.filter(({ invalid }) => !invalid);
  for (let index = 1; index < valid.length - 1; index += 1) {
    const [before, point, next] = valid.slice(index - 1, index + 2);
    if (before && point && next && isStray(before, point, next)) {
      point.invalid = LocationInvalidType.UNREALISTIC_SPEED;
      valid.splice(index, 1);
    }
  }
}

/** In the order of time. What follows the route is judged as if it had come one by one. */
function classify(locations: readonly SdkLocation[], trip: Trip): NewPoint[] {
  const { newestValid } = getGrowingRoute(trip);
  const sorted = [...locations].sort((a, b) => Date.parse(a.timestamp) - Date.parse(b.timestamp));
  const [first] = sorted;
  const isNewer = newestValid?.time && first && new Date(first.timestamp) >= newestValid.time;
  let previous = isNewer ? toFix(newestValid) : undefined;
  return sorted.map((location) => {
    const invalid = getLocationInvalidType(location, previous, newestValid);
    previous = invalid ? previous : location;
    return routePoint({ ...location, invalid }) as NewPoint;
  });
}

function toFix({ id, lat, lon, time }: LatestPoint) {
  return { uuid: id, timestamp: time?.toISOString() ?? '', coords: { latitude: lat, longitude: lon } };
}

function isMovingSince(date: Date, location: SdkLocation): boolean {
  return new Date(location.timestamp) >= date && isLocationActivityConfidentlyMoving(location);
}

/**
 * The length of the drive in metres, and whether it is one. With a beacon it ends where the beacon was last in the car:
 * what came later was recorded on foot.
 */
function judgeDrive(trip: Trip): { length: number; isDrive: boolean } {
  const { startedBy, deviceId, validated, route } = trip;
  const length = getDistanceFromRoute(route);
  if (!validated && startedBy === START_TYPE.MOTION) {
    return { length, isDrive: length >= getMotionTrackingValidationDistance() };
  }
  if (validated || startedBy !== START_TYPE.DEVICE || !deviceId || length < getDeviceTrackingValidationDistance()) {
    return { length, isDrive: false };
  }
  const exitedAt = getLastExitRegionTimeFromTripLog(trip.log, deviceId);
  if (exitedAt) {
    invalidatePointsAfter(route, exitedAt);
  }
  const lengthWithBeacon = exitedAt ? getDistanceFromRoute(route) : length;
  return { length: lengthWithBeacon, isDrive: lengthWithBeacon >= getDeviceTrackingValidationDistance() };
}

/**
 * Nothing when the beacon came back. What the app had to ask for doesn't count, nor does the beacon of a car that the
 * drive only passed.
 */
function getLastExitRegionTimeFromTripLog(log: TripRecord['log'], deviceId: string): Date | undefined {
  const latest = new Map<number, Date>();
  for (const { type, time, data } of log) {
    const isRegion = type === LogItemType.REGION_EXIT || type === LogItemType.REGION_ENTER;
    if (isRegion && JSON.parse(data).device === deviceId) {
      const known = latest.get(type);
      latest.set(type, known && known > time ? known : time);
    }
  }
  const exitedAt = latest.get(LogItemType.REGION_EXIT);
  const enteredAt = latest.get(LogItemType.REGION_ENTER);
  return exitedAt && !(enteredAt && enteredAt >= exitedAt) ? exitedAt : undefined;
}
