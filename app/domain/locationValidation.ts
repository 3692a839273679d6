import type { RecordValues } from '../database/recordTypes';
import { type LocationFix, routePoint } from '../database/routePoints';
import type { RoutePointRecord } from '../database/schemas/routePoint';
import { getConfig } from '../foundation/config';
import { minutesSince } from '../foundation/dates';
import { logInvalidRoutePoint } from '../telemetry/events';
import { getLastValidRoutePoint } from '../tracking/routePoints';
import { isSpeedValid } from '../tracking/speedChecks';
import type { Coordinate } from './coordinates';
import { getDistanceBetweenCoords, getDistanceBetweenLatLngs } from './distances';
import { LocationInvalidType } from './tripCodes';

/** In metres: what is this vague tells nothing of where a car is. */
export const TOO_INACCURATE = 100;
const MAX_AGE_MINUTES = 10;
const NEARLY_ZERO = 1e-7;

interface RoutePoint extends Coordinate {
  time?: Date | null;
  invalid?: number | null;
}

/** A phone without a position reports zeros, or next to it. */
export function latitudeOrLongitudeIsZero(latitude?: number | null, longitude?: number | null): boolean {
  const isZero = (value?: number | null) => !(typeof value === 'number' && Math.abs(value) >= NEARLY_ZERO);
  return isZero(latitude) || isZero(longitude);
}

/** Whether a location can be used at all. */
export function isLocationValid(location?: LocationFix | null): boolean {
  const age = location?.timestamp ? minutesSince(new Date(location.timestamp)) : Number.NaN;
  if (age > MAX_AGE_MINUTES) {
    logInvalidRoutePoint('location_age', { locationAgeInMinutes: age });
    return false;
  }
  return Boolean(location?.coords) && !latitudeOrLongitudeIsZero(location?.coords.latitude, location?.coords.longitude);
}

/** Why a new location does not count; nothing when it does. `previous` is the last valid one of the same batch. */
export function getLocationInvalidType(
  location: LocationFix,
  previous: LocationFix | undefined,
  route: Iterable<RoutePoint>,
): LocationInvalidType | undefined {
  const { latitude, longitude, accuracy } = location.coords;
  if (!(typeof accuracy === 'number' && accuracy < TOO_INACCURATE)) {
    return LocationInvalidType.ACCURACY_TOO_LOW;
  }
  if (latitudeOrLongitudeIsZero(latitude, longitude)) {
    return LocationInvalidType.LATLNG_ZERO;
  }
  if (!isSpeedValid(location, previous, previous ? undefined : getLastValidRoutePoint(route))) {
    return LocationInvalidType.UNREALISTIC_SPEED;
  }
  if (previous) {
    const { coords } = previous;
    const distance = getDistanceBetweenLatLngs(coords.latitude, coords.longitude, latitude, longitude);
    if (distance < getConfig().MIN_DISTANCE_BETWEEN_TRIP_ROUTE_POINTS) {
      return LocationInvalidType.TOO_FREQUENT;
    }
  }
  return undefined;
}

/**
 * Turns a batch of new locations into the points by which the route grows. Sorts the batch by time, and notes on each
 * location why it does not count.
 */
export function getNewRoutePoints(
  locations: LocationFix[],
  route: Iterable<RoutePoint>,
): RecordValues<RoutePointRecord>[] {
  let previous: LocationFix | undefined;
  return sortByTimestamp(locations).map((location) => {
    location.invalid = getLocationInvalidType(location, previous, route) ?? location.invalid;
    previous = location.invalid ? previous : location;
    return routePoint(location);
  });
}

/** The whole route with the new points. To store them, push those of `getNewRoutePoints` to the trip's route. */
export function runValidationOfLocations<Point extends RoutePoint>(
  locations: LocationFix[],
  route: Iterable<Point>,
): (Point | RecordValues<RoutePointRecord>)[] {
  return [...route, ...getNewRoutePoints(locations, route)];
}

/** Sorts the list by time. */
export function getLastValidLocation<Fix extends LocationFix>(locations: Fix[]): Fix | undefined {
  return sortByTimestamp(locations).findLast(({ invalid }) => !invalid);
}

/** ISO texts have the order of their times. */
function sortByTimestamp<Fix extends LocationFix>(locations: Fix[]): Fix[] {
  return locations.sort((a, b) => (a.timestamp < b.timestamp ? -1 : a.timestamp > b.timestamp ? 1 : 0));
}

/** By how much a new point lengthens the route, in metres. */
export function getLastLegDistance(route: Iterable<RoutePoint>, point?: RoutePoint | null): number {
  const last = point && !point.invalid ? getLastValidRoutePoint(route) : undefined;
  return point && last ? getDistanceBetweenCoords(last, point) : 0;
}
