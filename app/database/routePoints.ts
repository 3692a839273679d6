import type { RecordValues } from './recordTypes';
import type { RoutePointRecord } from './schemas/routePoint';

/** A position of the location SDK, with what the tracking engine may have noted on it. */
export interface LocationFix {
  uuid: string;
  timestamp: string;
  coords: { latitude: number; longitude: number; altitude?: number; accuracy?: number; speed?: number };
  /** `level` is a fraction from 0 to 1. */
  battery?: { level: number };
  note?: string;
  invalid?: number;
}

export function routePoint({ uuid, timestamp, coords, battery, note, invalid }: LocationFix) {
  const point: RecordValues<RoutePointRecord> = {
    id: uuid,
    // Also when zero or missing: such a point is stored with its validity code, and the others of its trip with it.
    lat: coords.latitude || 0,
    lon: coords.longitude || 0,
    time: timestamp ? new Date(timestamp) : undefined,
    alt: coords.altitude || undefined,
    accuracy: coords.accuracy || undefined,
    speed: coords.speed,
    battery: battery?.level || undefined,
    note: note || undefined,
    invalid: invalid || undefined,
  };
  return point;
}

export function routePoints(fixes: readonly LocationFix[]) {
  return fixes.map(routePoint);
}
