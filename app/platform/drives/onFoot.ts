import { FASTEST_RUN, FASTEST_WALK, STANDING_SPEED } from './carSpeeds';
import { isInCar } from './feltActivity';
import { isGap } from './outOfSight';
import { findIndexAt, getLeastWay, getPace, getRecentSpeed, getTime, getToldWay, isVague, PACE_MILLIS } from './pace';
import type { Position } from './position';

// On foot, or in a car? A car in a jam is as slow as somebody who walks, and one that rolls along as fast as somebody who
// runs. What tells them apart is how long they keep to a pace, where they rest, and what the phone feels, if it does.

type Track = readonly Position[];

/** So long it takes to get into a car, or out of it. */
export const SHORT_STOP_MILLIS = 20_000;
/** In metres: after a rest a car hardly ever rolls farther at the even pace of somebody who runs. */
const LONGEST_CREEP = 1000;
/** The same for its first way. Whoever walks to the car runs a few steps now and then. */
const LONGEST_SLOW_START = 700;
/** A car that looks for a space comes by again, too, but sooner, and from nearby. */
const SHORTEST_ERRAND = { metres: 100, millis: 300_000 };
/** In metres: what a car in a queue moves up at once is less. */
const LONGEST_MOVE = 60;
/** In metres: whoever is back at the car may seem to be so far from it. */
const CAR_REACH = 10;

/** A vague position, as in a tunnel, may be there as well as farther along a jam. */
const isAt = (car: Position, position: Position): boolean =>
  !isVague(car) && !isVague(position) && getLeastWay(car, position) <= CAR_REACH;

/** From that position to the next. Nobody knows what happened in a longer silence. */
function mayBeOnFoot(track: Track, index: number): boolean {
  const [from, to] = [track[index], track[index + 1]];
  return Boolean(from && to && !isGap(from, to)) && getPace(track, index) <= FASTEST_RUN && !isInCar(from);
}

const hasRested = (track: Track, index: number): boolean =>
  getRecentSpeed(track, index, SHORT_STOP_MILLIS) < STANDING_SPEED;

/**
 * Whether the way to that position was a run without a break, of more than `least` metres. In a jam no car keeps to such a
 * pace for so long.
 */
function hasRunFar(track: Track, end: number, least: number): boolean {
  let metres = 0;
  let index = end;
  while (
    index > 0 &&
    metres <= least &&
    mayBeOnFoot(track, index - 1) &&
    // Not `>=`: at the beginning of the track it is not a number.
    !(getRecentSpeed(track, index, PACE_MILLIS) < FASTEST_WALK)
  ) {
    index -= 1;
    metres += getToldWay(track, index);
  }
  return metres > least;
}

/**
 * Where the latest long walk ended, which may have had rests; 0 if there was none. In a jam a car makes most of its way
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
  // In one pass: after an hour at one place there are thousands of positions.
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
 * The first position that may have been in the car: its person perhaps came on foot. Whoever ran rested to get in.
 * `lastExit` is where they left the car, if that is known.
 */
export function findCar(track: Track, lastExit: Position | undefined): number {
  const getsIn = (_: Position, index: number) =>
    hasRested(track, index) &&
    hasRunFar(track, findIndexAt(track, getTime(track, index) - SHORT_STOP_MILLIS, index), LONGEST_SLOW_START);
  return Math.max(findWalk(track), track.findLastIndex(getsIn), lastExit ? findReturn(track, lastExit) : 0);
}

/**
 * Whether a car moved up there in a queue: it stood again each time before it had come as far as somebody on foot. Where no
 * speed is told nobody knows.
 */
function isQueue(track: Track, begin: number, end: number): boolean {
  let metres = 0;
  for (let index = begin; index < end && metres <= LONGEST_MOVE; index += 1) {
    const stands = getRecentSpeed(track, index + 1, PACE_MILLIS) < STANDING_SPEED;
    metres = stands || !mayBeOnFoot(track, index) ? 0 : metres + getToldWay(track, index);
  }
  return metres <= LONGEST_MOVE;
}

/** Where somebody who was away is back at the car; 0 if they aren't. */
function findReturn(track: Track, lastExit: Position): number {
  const isBack = (position: Position, index: number) =>
    isAt(lastExit, position) && getPace(track, index) <= FASTEST_WALK;
  const back = track.findLastIndex(isBack);
  const wasAway = track
    .slice(0, Math.max(0, back))
    .some((position) => getLeastWay(lastExit, position) > SHORTEST_ERRAND.metres);
  return wasAway && !isQueue(track, 0, back) ? back : 0;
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
  hasRunFar(track, track.length - 1, LONGEST_CREEP) || hasComeBack(track, exit) || (isParked && hasWalked(track, exit));

/** To where they rest by now. */
const hasWalked = (track: Track, exit: Position): boolean =>
  hasRested(track, track.length - 1) && findWalk(track) > Math.max(0, findIndexAt(track, exit.time));

/** No jam leads back to where it began: the car has stood there all the while. */
function hasComeBack(track: Track, exit: Position): boolean {
  const latest = track.at(-1);
  if (!latest || latest.time - exit.time < SHORTEST_ERRAND.millis || !isAt(exit, latest)) {
    return false;
  }
  const since = Math.max(0, findIndexAt(track, exit.time));
  const away = track.findLastIndex((position) => getLeastWay(exit, position) > SHORTEST_ERRAND.metres);
  return (
    away > since &&
    getRecentSpeed(track, away, getTime(track, away) - getTime(track, since)) < FASTEST_WALK &&
    !isQueue(track, since, track.length - 1)
  );
}
