import type { SdkLocation } from '../locationSdk.types';
import { getDistance, getDoubt } from './distance';
import type { Position } from './position';

/** In metres. */
const DEFAULT_DISTANCE_FILTER = 25;
/** Where a phone is can be wrong by a few times what it says. */
const CLEAR_WAY = 3;

type Recorded = Pick<SdkLocation, 'coords'>;

/**
 * Whether the way from the last recorded position is worth another one. A vague position that jumps about would add to the
 * distance while the phone lies still.
 */
export function isWorthRecording(from: Recorded, to: Recorded, distanceFilter = DEFAULT_DISTANCE_FILTER): boolean {
  return getDistance(from.coords, to.coords) >= Math.max(distanceFilter, CLEAR_WAY * getDoubt(from, to));
}

/** As many as the SDK would have recorded. */
export function thinOut<Place extends Position>(positions: readonly Place[]): Place[] {
  const thin: Place[] = [];
  for (const position of positions) {
    const latest = thin.at(-1);
    if (!latest || isWorthRecording(latest, position)) {
      thin.push(position);
    }
  }
  return thin;
}
