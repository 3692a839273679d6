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

const round = (value: number, parts: number) => Math.round(value * parts) / parts;

/** To a centimetre. Phones give all digits of a number, of which no satellite knows the rest. */
export const roundDegrees = (degrees: number) => round(degrees, 1e7);
const roundToTenth = (value?: number) => value && round(value, 10);

export function routePoint({ uuid, timestamp, coords, battery, note, invalid }: LocationFix) {
  const point: RecordValues<RoutePointRecord> = {
    id: uuid,
    // Also when zero or missing: such a point is stored with its validity code, and the others of its trip with it.
    lat: roundDegrees(coords.latitude || 0),
    lon: roundDegrees(coords.longitude || 0),
    time: timestamp ? new Date(timestamp) : undefined,
    alt: roundToTenth(coords.altitude) || undefined,
    accuracy: roundToTenth(coords.accuracy) || undefined,
    speed: roundToTenth(coords.speed),
    battery: battery?.level ? round(battery.level, 1000) : undefined,
    note: note || undefined,
    invalid: invalid || undefined,
  };
  return point;
}
