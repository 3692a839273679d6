import { FASTEST_WALK, ROLLING_SPEED, TOWN_SPEED } from './carSpeeds';
import { getLeastSpeed, getLeastWay, getPace, isVague } from './pace';
import type { Position } from './position';

// What a car may have done while nobody saw it: in a tunnel, or with the phone asleep.

/** Nobody saw what the car did in a longer silence. */
const GAP_MILLIS = 60_000;
/** After a longer silence the track begins anew. */
const LONGEST_GAP_MILLIS = 300_000;
/** In metres. */
export const ELSEWHERE = 500;
/** A day later, the car is where other drives have led it. */
const LONGEST_DRIVE_MILLIS = 86_400_000;

export const isGap = (from: Position, to: Position): boolean => to.time - from.time >= GAP_MILLIS;

/** Also when somebody has set the clock back. */
export const isLostSight = (from: Position, to: Position): boolean =>
  to.time < from.time || to.time - from.time > LONGEST_GAP_MILLIS;

/**
 * Whether it got on as fast as a car, on average. Else it has stood, and may have begun another drive. A clock that was set
 * back ends no drive.
 */
export const hasDrivenOn = (from: Position, to: Position): boolean =>
  to.time < from.time || getLeastSpeed(from, to) >= ROLLING_SPEED;

/**
 * Where a car that was out of sight now stands, with the time at which it came there. Nothing if it didn't go on: the
 * person may have walked. `isStartKnown` if its drive was seen to begin, `isAwaited` if its person said that it would.
 */
export function findArrival<Place extends Position>(
  track: readonly Place[],
  position: Place,
  isStartKnown: boolean,
  isAwaited: boolean,
): Place | undefined {
  const previous = track.at(-1);
  if (!previous || !isGap(previous, position) || hasDrivenOn(previous, position)) {
    return undefined;
  }
  const way = getLeastWay(previous, position);
  const hasLeft = isAwaited && position.time - previous.time < LONGEST_DRIVE_MILLIS;
  // Of a page that was loaded anew only the last recorded position is known: at town speed there would be another one
  // before the car stood.
  const wasRolling =
    !isVague(previous) && getPace(track, track.length - 1) >= (isStartKnown ? ROLLING_SPEED : TOWN_SPEED);
  if (way < ELSEWHERE || !(hasLeft || wasRolling || getLeastSpeed(previous, position) >= FASTEST_WALK)) {
    return undefined;
  }
  // With the speed by which its time is reckoned: a car that seems to stand would end a forgotten trip before this way.
  const coords = { ...position.coords, speed: TOWN_SPEED };
  return { ...position, coords, time: Math.round(previous.time + (way / TOWN_SPEED) * 1000) };
}
