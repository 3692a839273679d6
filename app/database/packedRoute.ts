import { getConfig } from '../foundation/config';
import { isValidUUID } from '../foundation/ids';
import { fromJSON, toJSON } from './compactTime';
import type { RecordValues } from './recordTypes';
import type { RoutePointRecord } from './schemas/routePoint';

/**
 * A route in the flat form that the server takes: the number of members, their names, and then the values of point after
 * point, in the order of time.
 */
export function packRoute(route: Iterable<RoutePointRecord>): unknown[] {
  const withAltitude = getConfig().DEBUG_MODE_TRIP_LOG;
  const names = ['lat', 'lon', 'time', 'accuracy', 'bat', 'speed', 'note', 'invalid', ...(withAltitude ? ['alt'] : [])];
  const packed: unknown[] = [names.length, ...names];
  for (const point of sortByTime(route)) {
    packed.push(
      Number(point.lat.toFixed(7)),
      Number(point.lon.toFixed(7)),
      toJSON(point.time) ?? null,
      point.accuracy,
      point.battery ? Math.round(point.battery * 1000) / 10 : null,
      point.speed,
      point.note,
      point.invalid ?? 0,
    );
    if (withAltitude) {
      packed.push(point.alt);
    }
  }
  return packed;
}

/**
 * The points of a route in that form. It has no ids, so each point gets one that follows from the trip's: a route that
 * comes again replaces its points.
 */
export function unpackRoute(tripId: string, packed: readonly unknown[]): RecordValues<RoutePointRecord>[] {
  const memberCount = Number(packed[0] ?? 0);
  const names = packed.slice(1, memberCount + 1);
  const places = Object.fromEntries(names.map((name, place) => [name, place]));
  const points: RecordValues<RoutePointRecord>[] = [];
  for (let start = memberCount + 1; start < packed.length; start += memberCount) {
    const read = <T>(name: string) => (packed[start + Number(places[name])] ?? null) as T | null;
    const time = read<string>('time');
    const battery = read<number>('bat');
    points.push({
      id: createPointId(tripId, points.length),
      lat: read<number>('lat') ?? 0,
      lon: read<number>('lon') ?? 0,
      time: time ? fromJSON(time) : null,
      accuracy: read('accuracy'),
      battery: battery === null ? null : battery / 100,
      speed: read('speed'),
      note: read('note'),
      invalid: read<number>('invalid') || null,
      alt: read('alt'),
    });
  }
  return points;
}

/** In the form of the trip's own id, which is stored in little room. */
function createPointId(tripId: string, index: number): string {
  const digits = index.toString(16).padStart(5, '0');
  return isValidUUID(tripId) ? `${tripId.slice(0, -digits.length)}${digits}` : `${tripId}-${digits}`;
}

/** Elements without a time come first. */
export function sortByTime<T extends { time: Date | null }>(elements: Iterable<T>): T[] {
  return [...elements]
    .map((element) => ({ element, time: element.time?.getTime() ?? 0 }))
    .sort((a, b) => a.time - b.time)
    .map(({ element }) => element);
}
