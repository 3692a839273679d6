import type { LocationFix } from '../database/routePoints';
import { LocationInvalidType } from '../database/tripCodes';
import { minutesSince } from '../foundation/dates';
import { logInvalidRoutePoint } from '../telemetry/events';
import type { Coordinate } from './coordinates';
import { getDistanceBetweenLatLngs } from './distances';
import { isSpeedValid } from './speedChecks';
import { getTripLimits } from './tripLimits';

/** In metres: what is this vague tells nothing of where a car is. */
export const TOO_INACCURATE = 100;
const MAX_AGE_MINUTES = 10;
const NEARLY_ZERO = 1e-7;
/** In metres per second. */
const STANDING_SPEED = 1;
/** So many times their accuracy two positions of the same place are rarely apart. */
const JUMP = 2.5;

interface RoutePoint extends Coordinate {
  time?: Date | null;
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

/**
 * Why a new location does not count; nothing when it does. `previous` is the last valid one of the same batch, without
 * which `lastValid` of the route stands in for it.
 */
export function getLocationInvalidType(
  location: LocationFix,
  previous: LocationFix | undefined,
  lastValid: RoutePoint | undefined,
): LocationInvalidType | undefined {
  const { latitude, longitude, accuracy } = location.coords;
  if (!(typeof accuracy === 'number' && accuracy < TOO_INACCURATE)) {
    return LocationInvalidType.ACCURACY_TOO_LOW;
  }
  if (latitudeOrLongitudeIsZero(latitude, longitude)) {
    return LocationInvalidType.LATLNG_ZERO;
  }
  if (!isSpeedValid(location, previous, lastValid)) {
    return LocationInvalidType.UNREALISTIC_SPEED;
  }
  const from = previous && { lat: previous.coords.latitude, lon: previous.coords.longitude };
  return from && isTooClose(from, location) ? LocationInvalidType.TOO_FREQUENT : undefined;
}

/** The position of a car that stands jumps about: at a red light that would add to the way. */
export function isTooClose({ lat, lon }: Coordinate, { coords }: LocationFix): boolean {
  const { latitude, longitude, accuracy, speed } = coords;
  const isStanding = typeof speed === 'number' && speed >= 0 && speed < STANDING_SPEED;
  const jump = isStanding ? JUMP * (accuracy ?? 0) : 0;
  const least = Math.max(getTripLimits().MIN_DISTANCE_BETWEEN_TRIP_ROUTE_POINTS, jump);
  return getDistanceBetweenLatLngs(lat, lon, latitude, longitude) < least;
}
