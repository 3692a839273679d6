import type { RecordValues } from '../database/recordTypes';
import type { RoutePointRecord } from '../database/schemas/routePoint';
import type { TripRecord } from '../database/schemas/trip';
import { LocationInvalidType } from '../database/tripCodes';
import { TripDAO } from '../database/userDatabase';
import { getDistanceBetweenCoords, getDistanceFromRoute } from '../domain/distances';
import { sortByTime } from '../domain/routePoints';
import { isStray } from '../domain/speedChecks';
import { addMilliseconds } from '../foundation/dates';
import { processState } from '../platform/processState';

export type NewPoint = RecordValues<RoutePointRecord> & Pick<RoutePointRecord, 'id' | 'lat' | 'lon'> & { time?: Date };

/** A copy of what is asked of the latest points, since reading a stored one takes its time. */
export type LatestPoint = Pick<RoutePointRecord, 'id' | 'lat' | 'lon'> & {
  time?: Date | null;
  speed?: number | null;
};

/** What memory holds of the route that grows, so that a new point costs the same however long the drive is. */
interface GrowingRoute {
  tripId: string;
  /** How many points the stored route has. */
  count: number;
  ids: Set<string>;
  newest?: LatestPoint;
  newestValid?: LatestPoint;
  /** The valid point before it. */
  beforeNewestValid?: LatestPoint;
  /** Over the valid points, in metres. */
  length: number;
  /** A valid point came late and is not in `length` yet. */
  hasUncounted: boolean;
}

const memory = processState(() => ({ route: undefined as GrowingRoute | undefined }));

type Trip = TripRecord;

/** Reads the stored route when it is not the one that grew last. */
export function getGrowingRoute({ id, route }: Trip): Readonly<GrowingRoute> {
  if (memory.route?.tripId !== id || memory.route.count !== route.length) {
    memory.route = readRoute(id, [...route]);
  }
  return memory.route;
}

/** Inside a write: the drive was over by then. Tells whether the route has such points. */
export function invalidatePointsAfter(route: TripRecord['route'], date: Date): boolean {
  memory.route = undefined;
  let isChanged = false;
  for (const point of route) {
    if (point.time && point.time > date) {
      point.invalid = LocationInvalidType.AFTER_TRIP_STOP;
      isChanged = true;
    }
  }
  return isChanged;
}

/** All of the trip, when the clock turns out to have been wrong. */
export function moveInTime(trip: Trip, millis: number): void {
  memory.route = undefined;
  TripDAO().set(trip, () => {
    trip.startAt = trip.startAt && addMilliseconds(trip.startAt, millis);
    for (const point of trip.route) {
      point.time = point.time && addMilliseconds(point.time, millis);
    }
  });
}

/** The last valid point no longer counts when the next one shows that the car was not there. */
export function leaveOutStray(trip: Trip, next: NewPoint): void {
  const { newestValid, beforeNewestValid } = getGrowingRoute(trip);
  if (!newestValid || !beforeNewestValid || next.invalid || !isStray(beforeNewestValid, newestValid, next)) {
    return;
  }
  memory.route = undefined;
  TripDAO().set(trip, () => {
    const stray = trip.route.find(({ id }) => id === newestValid.id);
    if (stray) {
      stray.invalid = LocationInvalidType.UNREALISTIC_SPEED;
    }
  });
}

/** In metres, as the route will be with the point. */
export function getLengthWith(trip: Trip, point: NewPoint): number {
  const { newestValid, length, hasUncounted } = getGrowingRoute(trip);
  if (point.invalid || isOutOfOrder(trip, point)) {
    return hasUncounted ? getDistanceFromRoute(trip.route) : length;
  }
  return length + (newestValid ? getDistanceBetweenCoords(newestValid, point) : 0);
}

function isOutOfOrder(trip: Trip, { time }: { time?: Date | null }): boolean {
  const latest = getGrowingRoute(trip).newestValid?.time;
  return Boolean(latest && time && time < latest);
}

/**
 * Inside a write. The route stays in the order of time: most points come at its end, and only for a late one the rest
 * moves. `length` is that of `getLengthWith`.
 */
export function addPoint(trip: Trip, point: NewPoint, length: number): void {
  const known = getGrowingRoute(trip) as GrowingRoute;
  const isLate = isOutOfOrder(trip, point);
  const isNewest = !known.newest?.time || !point.time || point.time >= known.newest.time;
  // Should the write fail, memory must not know the point.
  memory.route = undefined;
  addInOrder(trip, [point], isNewest);
  known.ids.add(point.id);
  known.count = trip.route.length;
  known.length = length;
  if (isLate) {
    known.hasUncounted = !point.invalid;
  } else if (point.invalid) {
    known.hasUncounted = false;
  } else {
    setNewestValid(known, point);
  }
  if (isNewest) {
    known.newest = point;
  }
  memory.route = known;
}

/** Inside a write. */
export function addPoints(trip: Trip, points: readonly NewPoint[]): void {
  const latest = getGrowingRoute(trip).newest?.time;
  memory.route = undefined;
  addInOrder(trip, points, !latest || points.every(({ time }) => time && time >= latest));
}

function addInOrder(trip: Trip, points: readonly NewPoint[], areNewest: boolean): void {
  if (areNewest) {
    trip.route.push(...points);
  } else {
    trip.route = sortByTime<RoutePointRecord>([...trip.route, ...(points as unknown as RoutePointRecord[])]) as never;
  }
}

function readRoute(tripId: string, points: readonly RoutePointRecord[]): GrowingRoute {
  const route: GrowingRoute = {
    tripId,
    count: points.length,
    ids: new Set(points.map(({ id }) => id)),
    length: getDistanceFromRoute(points),
    hasUncounted: false,
  };
  for (const { id, lat, lon, time, speed, invalid } of points) {
    const point = { id, lat, lon, time, speed };
    if (isNewer(point, route.newest)) {
      route.newest = point;
    }
    if (!invalid && isNewer(point, route.newestValid)) {
      setNewestValid(route, point);
    }
  }
  return route;
}

function setNewestValid(route: GrowingRoute, point: LatestPoint): void {
  // Between points of the same time there is no speed.
  if (point.time?.getTime() !== route.newestValid?.time?.getTime()) {
    route.beforeNewestValid = route.newestValid;
  }
  route.newestValid = point;
}

function isNewer({ time }: LatestPoint, known?: LatestPoint): boolean {
  return !known?.time || (time ? time >= known.time : false);
}
