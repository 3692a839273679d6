import { FASTEST_BICYCLE, HIGHEST_SPEED, ROLLING_SPEED } from './carSpeeds';
import { getDistance, getDoubt } from './distance';
import { isInCar } from './feltActivity';
import { getLeastSpeed, isVague } from './pace';
import type { Position } from './position';

/**
 * What proves a drive: a speed in metres per second that nobody runs at for long, over a way that is so many times as long
 * as the doubt of where it began and ended.
 */
const PROOF = { speed: 7, clearWay: 5, longestMillis: 60_000 };
/** Vague positions need a longer way, on which there are red lights. */
const VAGUE_PROOF = { speed: 5, clearWay: 10, longestMillis: 300_000 };
/** What a satellite tells of the speed is no jump: one such position proves a drive, with a way that nobody walks. */
const TOLD_PROOF = { speed: 3, clearWay: 5, longestMillis: 300_000 };

/** So long it has to drive before it counts. */
const SHORTEST_DRIVE_MILLIS = 15_000;
/** One leg that makes up more of the way than this is a jump. */
const LARGEST_PART = 0.4;

/** The place from where on a car surely drove that now rolls, if it did. `latest` is the last of the track. */
export function findProof(track: readonly Position[], latest: Position): number {
  const isTold = (latest.coords.speed ?? -1) >= (isInCar(latest) ? ROLLING_SPEED : FASTEST_BICYCLE);
  return track.findIndex((from, index) => {
    const isVagueWay = isVague(from) || isVague(latest);
    return (
      (isTold && isProof(from, latest, TOLD_PROOF)) ||
      (isProof(from, latest, isVagueWay ? VAGUE_PROOF : PROOF) &&
        getLongestLeg(track.slice(index)) <= LARGEST_PART * getDistance(from.coords, latest.coords))
    );
  });
}

function isProof(from: Position, to: Position, needed: typeof PROOF): boolean {
  const millis = to.time - from.time;
  if (millis < SHORTEST_DRIVE_MILLIS || millis > needed.longestMillis) {
    return false;
  }
  const speed = getLeastSpeed(from, to);
  return (
    speed >= needed.speed &&
    speed <= HIGHEST_SPEED &&
    getDistance(from.coords, to.coords) >= needed.clearWay * getDoubt(from, to)
  );
}

const getLongestLeg = (way: readonly Position[]): number =>
  Math.max(...way.slice(1).map(({ coords }, index) => getDistance(coords, way[index]?.coords ?? coords)));
