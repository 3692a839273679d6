import { HIGHEST_SPEED } from './carSpeeds';
import { getDistance, getDoubt } from './distance';
import type { Position } from './position';

// How far and how fast a phone went, as far as its positions tell. A track has the oldest first, and may tell no speeds.

/** In metres: indoors the position jumps about by as much. */
const VAGUE = 30;
/** The time over which a pace shows. */
export const PACE_MILLIS = 10_000;
const VAGUE_PACE_MILLIS = 120_000;

export const isVague = (position?: Position): boolean => Boolean(position && position.coords.accuracy >= VAGUE);

export const getWindow = (position?: Position): number => (isVague(position) ? VAGUE_PACE_MILLIS : PACE_MILLIS);

/** In metres: so far apart the two are at least. */
export const getLeastWay = (from: Position, to: Position): number =>
  Math.max(0, getDistance(from.coords, to.coords) - getDoubt(from, to));

export const getLeastSpeed = (from: Position, to: Position): number =>
  (getLeastWay(from, to) * 1000) / (to.time - from.time);

export const isJump = (from?: Position, to?: Position): boolean =>
  Boolean(from && to && getLeastSpeed(from, to) > HIGHEST_SPEED);

export const getTime = (track: readonly Position[], index: number): number => track[index]?.time ?? 0;

/** Where the phone was at that time, as far as is known: at the position `latest` or before it. -1 if nothing is so old. */
export function findIndexAt(track: readonly Position[], time: number, latest = track.length - 1): number {
  let index = latest;
  while (index >= 0 && getTime(track, index) > time) {
    index -= 1;
  }
  return index;
}

/** In metres per second, as it is told, or else by the way. With a poor signal only a longer way tells. */
export function getPace(track: readonly Position[], index: number): number {
  const position = track[index];
  const reported = position?.coords.speed ?? -1;
  if (!position || reported >= 0) {
    return Math.max(0, reported);
  }
  const start = position.time - getWindow(position);
  const held = Math.max(0, findIndexAt(track, start, index));
  const [before, next] = track.slice(held, held + 2);
  if (!before || !next) {
    return 0;
  }
  // It stood there until it was seen to leave, unless it was far away by then.
  const since = getLeastWay(before, next) > 0 ? before.time : Math.max(start, before.time);
  return (getLeastWay(before, position) * 1000) / (position.time - since);
}

/**
 * In metres, to the next position. While a car stands, positions waver and perhaps nothing is told. Not a number where no
 * speed is.
 */
export function getToldWay(track: readonly Position[], index: number): number {
  const [from, to] = track.slice(index, index + 2);
  if (!from || !to) {
    return 0;
  }
  const told = ((from.coords.speed ?? Number.NaN) * (to.time - from.time)) / 1000;
  return Math.min(getDistance(from.coords, to.coords), told);
}

/**
 * On average until that position, in metres per second, by the speeds that are told. Not a number where the track or one of
 * them is missing.
 */
export function getRecentSpeed(track: readonly Position[], index: number, millis: number): number {
  const since = findIndexAt(track, getTime(track, index) - millis, index);
  let metres = 0;
  for (let before = since; before < index; before += 1) {
    metres += getToldWay(track, before);
  }
  return since < 0 ? Number.NaN : (metres * 1000) / (getTime(track, index) - getTime(track, since));
}
