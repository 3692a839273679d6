import { FASTEST_WALK, HIGHEST_SPEED, isCarSpeed, STANDING_SPEED } from './carSpeeds';
import { isInCar, isNoWalk, isSport, isTooFastForWalk } from './feltActivity';
import { findIndexAt, getLeastSpeed, getLeastWay, getPace, getTime } from './pace';
import type { Position } from './position';

// Whether a car is on its way, be it through a jam.

type Track = readonly Position[];

/** The speed that a phone tells of a walk wavers from one second to the next. */
const MOMENT_MILLIS = 3000;
/** In a jam a way shows only after a while. */
export const CREEP_MILLIS = 30_000;

/** Faster than anybody on foot, or on the bicycle that the phone feels. */
export const isRolling = (track: Track, index: number): boolean =>
  isCarSpeed(getPace(track, index), isSport(track[index])) && getPace(track, index) <= HIGHEST_SPEED;

/**
 * A car that was seen to drive still does: it rolls, it creeps and the phone feels it, or it is too fast for a walk and the
 * phone can't tell.
 */
export function isUnderWay(track: Track, index: number): boolean {
  const position = track[index];
  const before =
    track[Math.max(0, Math.min(index - 1, findIndexAt(track, getTime(track, index) - CREEP_MILLIS, index)))];
  const isCreeping = Boolean(before && position && isInCar(position) && getLeastWay(before, position) > 0);
  return isRolling(track, index) || isCreeping || isNoWalk(getPace(track, index), position?.activity?.type);
}

/**
 * Whether a car that has been slow for long still drives, where only its speed tells. Whoever walks seems too fast for that
 * now and then, but only for a moment, and seldom right after they stood.
 */
export function isInJam(track: Track, latest: Position): boolean {
  const getSince = (millis: number) => track.slice(findIndexAt(track, latest.time - millis) + 1);
  const lately = getSince(CREEP_MILLIS);
  return (
    getSince(MOMENT_MILLIS).every(isTooFastForWalk) &&
    (lately.some(({ coords: { speed = -1 } }) => speed >= 0 && speed < STANDING_SPEED) ||
      getLeastSpeed(lately[0] ?? latest, latest) > FASTEST_WALK)
  );
}
