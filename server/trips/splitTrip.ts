import { RefusedError } from '../failures';
import { type Coordinate, getDistance } from '../map/geography';
import {
  type Attributes,
  cutRoute,
  listValidPoints,
  measureLine,
  type PackedRoute,
  type RoutePoint,
  readLine,
  writeLine,
} from './tripRoute';

const SECOND = 1000;

/**
 * What the two trips have of their own that one becomes at the point of its route that lies next to the given one.
 * Together they are as long as it was.
 */
export function splitTrip(
  trip: Attributes,
  route: PackedRoute | undefined,
  point: Coordinate,
): [Attributes, Attributes] {
  const recorded = listValidPoints(route ?? []);
  const drawn = readLine(trip.routePolyline);
  const line = drawn.length > 0 ? drawn : recorded;
  // Each part has to lead somewhere.
  const index = Math.min(Math.max(1, findNearest(line, point)), line.length - 2);
  const place = line[index];
  if (index < 1 || !place) {
    throw new RefusedError(400, 'This trip has no route along which it could be split.');
  }
  const metres = measureLine(line);
  const share = (metres[index] as number) / (metres.at(-1) || 1);
  const distance = Math.round(Number(trip.distance ?? 0) * share);
  const recordedPoint = recorded[recorded.length === line.length ? index : findNearest(recorded, place)];

  const [start, stop] = [Date.parse(`${trip.startAt}`), Date.parse(`${trip.stopAt}`)];
  const passed = recordedPoint?.time
    ? correctTime(recordedPoint.time, recorded, start, stop)
    : start + (stop - start) * share;
  const time = new Date(Math.max(start, Math.min(Math.max(passed, start + SECOND), stop - SECOND))).toISOString();
  const cut = (from: number, to?: number) => route && recordedPoint && { route: cutRoute(route, from, to) };
  const [first, last] = [line[0], line.at(-1)] as [Coordinate, Coordinate];
  return [
    {
      routePolyline: writeLine(line.slice(0, index + 1)),
      distance,
      startAt: trip.startAt,
      startLat: first.lat,
      startLon: first.lon,
      stopAt: time,
      stopLat: place.lat,
      stopLon: place.lon,
      ...cut(0, (recordedPoint?.place ?? 0) + 1),
    },
    {
      routePolyline: writeLine(line.slice(index)),
      distance: Number(trip.distance ?? 0) - distance,
      startAt: time,
      startLat: place.lat,
      startLon: place.lon,
      stopAt: trip.stopAt,
      stopLat: last.lat,
      stopLon: last.lon,
      ...cut(recordedPoint?.place ?? 0),
    },
  ];
}

/** Points keep their times when the person corrects those of the trip. */
function correctTime(time: number, recorded: readonly RoutePoint[], start: number, stop: number): number {
  const [first, last] = [recorded[0]?.time ?? 0, recorded.at(-1)?.time ?? 0];
  const isCorrected = first < start || last > stop;
  return isCorrected && last > first ? start + ((stop - start) * (time - first)) / (last - first) : time;
}

/** Of equally near ones the last, as phones choose it. */
function findNearest(points: readonly Coordinate[], point: Coordinate): number {
  let nearest = -1;
  let least = Number.POSITIVE_INFINITY;
  points.forEach((candidate, index) => {
    const distance = getDistance(candidate, point);
    if (distance <= least) {
      least = distance;
      nearest = index;
    }
  });
  return nearest;
}
