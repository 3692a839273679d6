import type { TripRecord } from '../database/schemas/trip';
import { RouteOrigin } from '../domain/reviewStatus';

/** Its way was suggested and not recorded. */
export const isManualTrip = ({ routeOrigin }: Pick<TripRecord, 'routeOrigin'>): boolean =>
  routeOrigin === RouteOrigin.DIRECTIONS_SERVICE;

/** Whether the trip has its stop. Only one that is entered by hand can lack it. */
export function isReturnTripValid(trip: TripRecord): boolean {
  const { stopAt, stopLocationId, stopLocationPlaceholder, stopLat, stopLon } = trip;
  return !isManualTrip(trip) || Boolean(stopAt && (stopLocationId || stopLocationPlaceholder) && stopLat && stopLon);
}
