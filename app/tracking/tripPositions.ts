import type { TripRecord } from '../database/schemas/trip';
import { TripDAO } from '../database/userDatabase';
import { getBoundingBoxFromDistanceFromPoint } from '../domain/boundingBoxes';
import type { Coordinate } from '../domain/coordinates';
import { getDistanceBetweenCoords } from '../domain/distances';
import { RouteOrigin } from '../domain/reviewStatus';
import { getFirstRoutePoint, getLastRoutePoint } from '../domain/routePoints';
import { getTripLimits } from '../domain/tripLimits';

type TripWithPositions = Pick<TripRecord, 'startLat' | 'startLon' | 'stopLat' | 'stopLon' | 'route'>;

// A latitude or longitude of 0 counts as missing.

export function getStartLocationWithFallback({ startLat, startLon, route }: TripWithPositions): Coordinate | undefined {
  return startLat && startLon ? { lat: startLat, lon: startLon } : toCoordinate(getFirstRoutePoint(route));
}

export function getStopLocationWithFallback(trip: TripWithPositions): Coordinate | undefined {
  const { stopLat, stopLon, route } = trip;
  if (stopLat && stopLon) {
    return { lat: stopLat, lon: stopLon };
  }
  return toCoordinate(getLastRoutePoint(route)) ?? getStartLocationWithFallback(trip);
}

function toCoordinate(point?: Coordinate): Coordinate | undefined {
  return point && { lat: point.lat, lon: point.lon };
}

// These find the trips that start or stop near a newly saved place, but have no place there yet.

export function getIdOfAllTripWithNoLocationAndNearbyStartCoordinate(point: Coordinate, exceptId = ''): string[] {
  return findTripsNearby('start', point, exceptId);
}

export function getIdOfAllTripsWithNoLocationAndNearbyStopCoordinate(point: Coordinate, exceptId = ''): string[] {
  return findTripsNearby('stop', point, exceptId);
}

function findTripsNearby(end: 'start' | 'stop', point: Coordinate, exceptId: string): string[] {
  const { MAX_DISTANCE_OF_SAME_PLACE: metres } = getTripLimits();
  const { sw, ne } = getBoundingBoxFromDistanceFromPoint(point.lat, point.lon, metres);
  return TripDAO()
    .getAllActive()
    .filtered(`${end}LocationId == null AND id != $0`, exceptId)
    .filtered(`${end}Lat >= $0 AND ${end}Lat <= $1`, sw.lat, ne.lat)
    .filtered(`${end}Lon >= $0 AND ${end}Lon <= $1`, sw.lon, ne.lon)
    .filter((trip) => {
      const [lat, lon] = end === 'start' ? [trip.startLat, trip.startLon] : [trip.stopLat, trip.stopLon];
      return getDistanceBetweenCoords(point, { lat: lat ?? 0, lon: lon ?? 0 }) <= metres;
    })
    .map(({ id }) => id);
}

/** Whether the log contains a recorded trip. A trip of unknown origin counts as recorded. */
export function hasTrackedTrips(): boolean {
  return !TripDAO()
    .getAllActive()
    .filtered('routeOrigin != $0 OR routeOrigin == null', RouteOrigin.DIRECTIONS_SERVICE)
    .isEmpty();
}
