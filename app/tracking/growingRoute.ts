import type { RoutePointRecord } from '../database/schemas/routePoint';
import type { TripRecord } from '../database/schemas/trip';
import { LocationInvalidType } from '../database/tripCodes';
import { TripDAO } from '../database/userDatabase';
import { getDistanceFromRoute, getLeg } from '../domain/distances';
import { sortByTime } from '../domain/routePoints';
import { isStray } from '../domain/speedChecks';
import { addMilliseconds } from '../foundation/dates';
import { processState } from '../platform/processState';
import { type KnownPoint, type NewPoint, toKnownPoint, type Way } from './wayMarks';

/** What memory holds of the route that grows, so that a new point costs the same however long the drive is. */
interface GrowingRoute {
  tripId: string;
  /** How many points the stored route has. */
  count: number;
  ids: Set<string>;
  newest?: KnownPoint;
  newestValid?: KnownPoint;
  /** The valid point before it. */
  beforeNewestValid?: KnownPoint;
  /** Over the valid points, in metres. */
  length: number;
  /** A valid point came late and is not in `length` yet. */
  hasUncounted: boolean;
}

/** What the phone has told of a trip besides the points that are stored. */
interface Unstored {
  tripId: string;
  ids: Set<string>;
  open: Way['open'];
}

const memory = processState(() => ({
  route: undefined as GrowingRoute | undefined,
  unstored: undefined as Unstored | undefined,
}));

type Trip = TripRecord;

/** Reads the stored route when it is not the one that grew last. */
export function getGrowingRoute({ id, route }: Trip): Readonly<GrowingRoute> {
  if (memory.route?.tripId !== id || memory.route.count !== route.length) {
    memory.route = readRoute(id, [...route]);
  }
  return memory.route;
}

/** Where the trip has come to, also after the last point that is stored. */
export function getWay(trip: Trip): Way {
  const { newest, newestValid } = getGrowingRoute(trip);
  return { from: newestValid, latest: newest, open: getUnstored(trip).open };
}

/** The last position of which the phone told, stored or not. */
export const getNewest = (trip: Trip): KnownPoint | undefined =>
  getUnstored(trip).open.at(-1) ?? getGrowingRoute(trip).newest;

export const isTold = (trip: Trip, id: string): boolean =>
  getGrowingRoute(trip).ids.has(id) || getUnstored(trip).ids.has(id);

/** To be called when the stored points of the way are written: should that fail, they must come again. */
export function setOpen(trip: Trip, open: Way['open'], ids: Iterable<string>): void {
  const unstored = getUnstored(trip);
  unstored.open = open;
  for (const id of ids) {
    unstored.ids.add(id);
  }
}

function getUnstored({ id }: Pick<Trip, 'id'>): Unstored {
  if (memory.unstored?.tripId !== id) {
    memory.unstored = { tripId: id, ids: new Set(), open: [] };
  }
  return memory.unstored;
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

/** Inside a write: where a drive ended counts also near the point before. Tells whether that is new. */
export function countArrival(route: TripRecord['route'], date: Date): boolean {
  memory.route = undefined;
  const last = route
    .filter(({ time }) => time !== null && time <= date)
    .findLast(({ invalid }) => !invalid || invalid === LocationInvalidType.TOO_FREQUENT);
  if (last?.invalid) {
    last.invalid = null;
    return true;
  }
  return false;
}

/** All of the trip, when the clock turns out to have been wrong. */
export function moveInTime(trip: Trip, millis: number): void {
  memory.route = undefined;
  const unstored = getUnstored(trip);
  unstored.open = unstored.open.map((point) => ({ ...point, time: point.time && addMilliseconds(point.time, millis) }));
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
  return length + (newestValid ? getLeg(newestValid, point) : 0);
}

export function isOutOfOrder(trip: Trip, { time }: { time?: Date | null }): boolean {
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
  for (const point of points.map(toKnownPoint)) {
    if (isNewer(point, route.newest)) {
      route.newest = point;
    }
    if (!point.invalid && isNewer(point, route.newestValid)) {
      setNewestValid(route, point);
    }
  }
  return route;
}

function setNewestValid(route: GrowingRoute, point: KnownPoint): void {
  // Between points of the same time there is no speed.
  if (point.time?.getTime() !== route.newestValid?.time?.getTime()) {
    route.beforeNewestValid = route.newestValid;
  }
  route.newestValid = point;
}

function isNewer({ time }: KnownPoint, known?: KnownPoint): boolean {
  return !known?.time || (time ? time >= known.time : false);
}
