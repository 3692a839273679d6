import { FASTEST_RUN, FASTEST_WALK, HIGHEST_SPEED, isCarSpeed, STANDING_SPEED } from './carSpeeds';
import { isInCar, isNoWalk, isOutside, isSport, isTooFastForWalk } from './feltActivity';
import { isGap } from './outOfSight';
import { findHeld, getPace, getRecentSpeed, getSpeed, getTime, getToldWay, getWay, PACE_MILLIS } from './pace';
import type { Position } from './position';

// On foot, or in a car? A car in a jam is as slow as somebody who walks, and one that rolls along as fast as somebody who
// runs. What tells them apart is how long they keep to a pace, where they rest, and what the phone feels, if it does.

type Track = readonly Position[];

/** The speed that a phone tells of a walk wavers from one second to the next. */
const MOMENT_MILLIS = 3000;
/** In a jam a way shows only after a while. */
export const CREEP_MILLIS = 30_000;
/** So long it takes to get into a car, or out of it. */
export const SHORT_STOP_MILLIS = 20_000;
/** In metres: after a rest a car hardly ever rolls farther at the even pace of somebody who runs. */
const LONGEST_CREEP = 1000;
/** The same for its first way. Whoever walks to the car runs a few steps now and then. */
const LONGEST_SLOW_START = 700;
/** A car that looks for a space comes by again, too, but sooner, and from nearby. */
const SHORTEST_ERRAND = { metres: 100, millis: 300_000 };
/** In metres: whoever is back at the car may seem to be so far from it. */
const CAR_REACH = 10;

/** Faster than anybody on foot, or on the bicycle that the phone feels. */
export const isRolling = (track: Track, index: number): boolean =>
  isCarSpeed(getPace(track, index), isSport(track[index])) && getPace(track, index) <= HIGHEST_SPEED;

/**
 * A car that was seen to drive still does: it rolls, it creeps and the phone feels it, or it is too fast for a walk and the
 * phone can't tell.
 */
export function isUnderWay(track: Track, index: number): boolean {
  const position = track[index];
  const before = track[Math.max(0, Math.min(index - 1, findHeld(track, getTime(track, index) - CREEP_MILLIS, index)))];
  const isCreeping = Boolean(before && position && isInCar(position) && getWay(before, position) > 0);
  return isRolling(track, index) || isCreeping || isNoWalk(getPace(track, index), position?.activity?.type);
}

/** Whoever walks seems too fast for that now and then, but only for a moment, and seldom right after they stood. */
export function isInJam(track: Track, latest: Position): boolean {
  const getSince = (millis: number) => track.slice(findHeld(track, latest.time - millis) + 1);
  const lately = getSince(CREEP_MILLIS);
  return (
    getSince(MOMENT_MILLIS).every(isTooFastForWalk) &&
    (lately.some(({ coords: { speed = -1 } }) => speed >= 0 && speed < STANDING_SPEED) ||
      getSpeed(lately[0] ?? latest, latest) > FASTEST_WALK)
  );
}

/** Whether so slow a way to a drive may have been a jam at its beginning: whoever runs or cycles to the car is faster. */
export const mayBeJam = (position: Position | undefined, metres: number, millis: number): boolean =>
  !isOutside(position) && (isInCar(position) || metres <= (millis / 1000) * FASTEST_WALK);

/** From that position to the next. Nobody knows what happened in a longer silence. */
function mayBeOnFoot(track: Track, index: number): boolean {
  const [from, to] = [track[index], track[index + 1]];
  return Boolean(from && to && !isGap(from, to)) && getPace(track, index) <= FASTEST_RUN && !isInCar(from);
}

const hasRested = (track: Track, index: number): boolean =>
  getRecentSpeed(track, index, SHORT_STOP_MILLIS) < STANDING_SPEED;

/** Whether somebody may have run to that position without a break, for more than `least` metres. */
function mayHaveRun(track: Track, end: number, least: number): boolean {
  let metres = 0;
  let index = end;
  while (
    index > 0 &&
    metres <= least &&
    mayBeOnFoot(track, index - 1) &&
    !(getRecentSpeed(track, index, PACE_MILLIS) < FASTEST_WALK)
  ) {
    index -= 1;
    metres += getToldWay(track, index);
  }
  return metres > least;
}

/**
 * Where the latest long walk ended, on which there are red lights; 0 if there was none. In a jam a car makes most of its way
 * faster.
 */
function findWalk(track: Track): number {
  let begin = track.length - 1;
  let metres = 0;
  let fast = 0;
  const count = (index: number, sign: 1 | -1) => {
    const way = sign * getToldWay(track, index);
    metres += way;
    fast += getPace(track, index) > FASTEST_WALK ? way : 0;
  };
  // In one pass: after an hour at one place there are thousands.
  for (let end = begin; end > 0; end -= 1) {
    begin = Math.min(begin, end);
    while (
      begin > 0 &&
      metres <= LONGEST_SLOW_START &&
      mayBeOnFoot(track, begin - 1) &&
      !Number.isNaN(getToldWay(track, begin - 1))
    ) {
      begin -= 1;
      count(begin, 1);
    }
    if (metres > LONGEST_SLOW_START && fast <= LONGEST_SLOW_START / 4) {
      return end;
    }
    if (begin < end) {
      count(end - 1, -1);
    }
  }
  return 0;
}

/**
 * The first position that may have been in the car: its person perhaps came on foot. Whoever ran rested to get in. `parked`
 * is where they left the car, if that is known.
 */
export function findCar(track: Track, parked: Position | undefined): number {
  const getsIn = (_: Position, index: number) =>
    hasRested(track, index) &&
    mayHaveRun(track, findHeld(track, getTime(track, index) - SHORT_STOP_MILLIS, index), LONGEST_SLOW_START);
  return Math.max(findWalk(track), track.findLastIndex(getsIn), parked ? findReturn(track, parked) : 0);
}

/** Where somebody who was away is back at the car; 0 if they aren't. */
function findReturn(track: Track, parked: Position): number {
  const isBack = (position: Position, index: number) =>
    getWay(parked, position) <= CAR_REACH && getPace(track, index) <= FASTEST_WALK;
  const back = track.findLastIndex(isBack);
  const wasAway = track
    .slice(0, Math.max(0, back))
    .some((position) => getWay(parked, position) > SHORTEST_ERRAND.metres);
  return wasAway ? back : 0;
}

/**
 * Where the person may have got out: the car had rested for a while, and nothing since then was too fast for somebody who
 * runs. To be asked at each position, with what it gave before.
 */
export function findExit<Place extends Position>(track: readonly Place[], before?: Place): Place | undefined {
  const latest = track.length - 1;
  if (!mayBeOnFoot(track, latest - 1)) {
    return undefined;
  }
  return before ?? (hasRested(track, latest) ? track[latest] : undefined);
}

/** Whether the person surely got out there. `isParked` if the car seems to stand by now. */
export const hasLeftCar = (track: Track, exit: Position, isParked: boolean): boolean =>
  mayHaveRun(track, track.length - 1, LONGEST_CREEP) ||
  hasComeBack(track, exit) ||
  (isParked && hasWalked(track, exit));

/** To where they rest by now. */
const hasWalked = (track: Track, exit: Position): boolean =>
  hasRested(track, track.length - 1) && findWalk(track) > Math.max(0, findHeld(track, exit.time));

/** No jam leads back to where it began: the car has stood there all the while. */
function hasComeBack(track: Track, exit: Position): boolean {
  const latest = track.at(-1);
  if (!latest || latest.time - exit.time < SHORTEST_ERRAND.millis || getWay(exit, latest) > CAR_REACH) {
    return false;
  }
  const since = Math.max(0, findHeld(track, exit.time));
  const away = track.findLastIndex((position) => getWay(exit, position) > SHORTEST_ERRAND.metres);
  return away > since && getRecentSpeed(track, away, getTime(track, away) - getTime(track, since)) < FASTEST_WALK;
}
