import { getConfig } from '../foundation/config';
import { toJSON } from './compactTime';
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

/** Elements without a time come first. */
export function sortByTime<T extends { time: Date | null }>(elements: Iterable<T>): T[] {
  return [...elements]
    .map((element) => ({ element, time: element.time?.getTime() ?? 0 }))
    .sort((a, b) => a.time - b.time)
    .map(({ element }) => element);
}
