import type { SdkLocation } from '../locationSdk.types';

const METERS_PER_DEGREE = 111_195;

type Place = Pick<SdkLocation['coords'], 'latitude' | 'longitude'>;

/** In metres; good enough for neighbouring places. */
export function getDistance(a: Place, b: Place): number {
  const north = (b.latitude - a.latitude) * METERS_PER_DEGREE;
  const east = (b.longitude - a.longitude) * METERS_PER_DEGREE * Math.cos((a.latitude * Math.PI) / 180);
  return Math.hypot(north, east);
}

/** In metres: so much the way between the two may be wrong. */
export const getDoubt = (from: Pick<SdkLocation, 'coords'>, to: Pick<SdkLocation, 'coords'>): number =>
  Math.max(from.coords.accuracy, to.coords.accuracy);
