import type { TripRecord } from '../database/schemas/trip';
import { RouteOrigin } from '../domain/reviewStatus';

/** Whether the trip was entered by hand, which means that its route was suggested instead of recorded. */
export const isManualTrip = ({ routeOrigin }: Pick<TripRecord, 'routeOrigin'>): boolean =>
  routeOrigin === RouteOrigin.DIRECTIONS_SERVICE;

/** Whether the trip has a stop. Only a trip that is entered by hand can be without one. */
export function isReturnTripValid(trip: TripRecord): boolean {
  const { stopAt, stopLocationId, stopLocationPlaceholder, stopLat, stopLon } = trip;
  return !isManualTrip(trip) || Boolean(stopAt && (stopLocationId || stopLocationPlaceholder) && stopLat && stopLon);
}
