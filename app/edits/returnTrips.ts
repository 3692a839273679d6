import { getStartTypeName, START_TYPE } from '../database/tripCodes';
import { TripDAO } from '../database/userDatabase';
import { RouteOrigin } from '../domain/reviewStatus';
import { getTrip } from '../domain/tripQueries';
import { getPhoneValues } from '../domain/userFacts';
import { now } from '../foundation/clock';
import { createUuid } from '../platform/uuid';
import { log, logCRUDEvent } from '../telemetry/analytics';
import { CREATE, keys } from '../telemetry/eventNames';

/**
 * Creates a trip that starts where the given one ended, and returns its id. The new trip is stored as deleted until the
 * user completes it.
 */
export function createReturnTrip(tripId: string): string {
  const trip = getTrip(tripId);
  if (!trip) {
    throw new Error('Trip doesnt exist');
  }
  const id = createUuid();
  TripDAO().update({
    id,
    startAt: trip.stopAt,
    startLat: trip.stopLat,
    startLon: trip.stopLon,
    startLocationId: trip.stopLocationId,
    startLocationPlaceholder: trip.stopLocationPlaceholder,
    vehicleId: trip.vehicleId,
    tripTypeId: trip.tripTypeId,
    organisationId: trip.organisationId,
    reimbursementRate: trip.reimbursementRate,
    routeOrigin: RouteOrigin.DIRECTIONS_SERVICE,
    validated: false,
    ...getPhoneValues(),
    startedBy: START_TYPE.MANUAL,
    deletedAt: now(),
  });
  logCRUDEvent('trip', CREATE, id);
  log(keys.TripStarted, { type: getStartTypeName(START_TYPE.MANUAL), tripId: id });
  return id;
}
