import { StringValueStorage } from '../database/singleValueStorage';
import { TripDAO } from '../database/userDatabase';
import type { Coordinate } from '../domain/coordinates';
import { isLocationWithinAllowedDistance } from '../domain/savedLocations';
import { now } from '../foundation/clock';
import { StorageKey } from '../foundation/storageKeys';
import { isTripWithStartAndStopCoordinates } from '../foundation/typeGuards';

// Whoever cycles to work and back would be asked twice a day whether they drove.

interface Way {
  from: Coordinate;
  to: Coordinate;
}

interface RefusedWay extends Way {
  time: number;
  /** Nobody is asked about it any more. */
  isForGood: boolean;
}

/** Of someone who is everywhere by bicycle, the latest are enough. */
const MOST_WAYS = 50;

const storage = new StringValueStorage(StorageKey.REFUSED_WAYS);

const readWays = (): RefusedWay[] => JSON.parse(storage.get() ?? '[]');

/** Notes that its person didn't drive there. Gives whether they had said so before. */
export function refuseWay(way: Way, isForGood = false): boolean {
  const known = findRefusal(way);
  const others = readWays().filter((other) => !isSameWay(other, way));
  const { from, to } = way;
  const refused = { from: toCoordinate(from), to: toCoordinate(to), time: now().getTime(), isForGood };
  storage.set(JSON.stringify([...others, refused].slice(-MOST_WAYS)));
  return known !== undefined;
}

const toCoordinate = ({ lat, lon }: Coordinate): Coordinate => ({ lat, lon });

export const isWayRefused = (way: Way): boolean => findRefusal(way)?.isForGood ?? false;

/** Whoever has logged a trip there since may drive there again. */
function findRefusal(way: Way): RefusedWay | undefined {
  const refused = readWays().find((other) => isSameWay(other, way));
  const trips = refused && TripDAO().getAllActive().filtered('stopAt > $0', new Date(refused.time));
  const hasTrip = trips?.some(
    (trip) =>
      isTripWithStartAndStopCoordinates(trip) &&
      isSameWay(way, {
        from: { lat: trip.startLat, lon: trip.startLon },
        to: { lat: trip.stopLat, lon: trip.stopLon },
      }),
  );
  return hasTrip ? undefined : refused;
}

/** In either direction. */
const isSameWay = (a: Way, b: Way): boolean =>
  (isLocationWithinAllowedDistance(a.from, b.from) && isLocationWithinAllowedDistance(a.to, b.to)) ||
  (isLocationWithinAllowedDistance(a.from, b.to) && isLocationWithinAllowedDistance(a.to, b.from));
