import { deviceInfo } from '../deviceInfo';
import type { SdkLocation } from '../locationSdk.types';
import { createUuid } from '../uuid';
import type { Position } from './browserPosition';
import { getDistance, getDoubt } from './distance';

/** In metres. */
const DEFAULT_DISTANCE_FILTER = 25;
/** Where a phone is can be wrong by a few times what it says. */
const CLEAR_WAY = 3;

type Place = Pick<SdkLocation, 'coords'>;

export async function createLocation({ time, coords, activity }: Position, isMoving: boolean): Promise<SdkLocation> {
  const { batteryLevel = 1, batteryState } = await deviceInfo().getPowerState();
  return {
    uuid: createUuid(),
    timestamp: new Date(time).toISOString(),
    coords: { ...coords },
    is_moving: isMoving,
    activity: activity ?? guessActivity(coords.speed),
    battery: { level: batteryLevel, is_charging: batteryState === 'charging' },
  };
}

/** A browser doesn't tell what the person is doing, but from about 20 km/h on they are driving. */
function guessActivity(speed = -1): SdkLocation['activity'] {
  return speed > 5.5 ? { type: 'in_vehicle', confidence: 75 } : { type: 'unknown', confidence: 0 };
}

/**
 * Whether the way from the last recorded position is worth another one. A vague position that jumps about would add to the
 * distance while the phone lies still.
 */
export function isWorthRecording(from: Place, to: Place, distanceFilter = DEFAULT_DISTANCE_FILTER): boolean {
  return getDistance(from.coords, to.coords) >= Math.max(distanceFilter, CLEAR_WAY * getDoubt(from, to));
}

/** As many as the SDK would have recorded. */
export function thinOut(positions: readonly Position[]): Position[] {
  const thin: Position[] = [];
  for (const position of positions) {
    const latest = thin.at(-1);
    if (!latest || isWorthRecording(latest, position)) {
      thin.push(position);
    }
  }
  return thin;
}
