import { TripDAO } from '../database/userDatabase';
import type { Coordinate } from '../domain/coordinates';
import { getLocationPlaceholder } from '../domain/placeLookup';
import { getLastValidRoutePoint } from '../domain/routePoints';
import type { Trip } from '../domain/tripQueries';
import { addBackgroundTimeout } from '../foundation/asyncHelpers';
import { logRecoverableException } from '../foundation/log';
import { LogItemType } from '../foundation/logItem';
import { network } from '../platform/network';
import * as TripLog from '../sensing/tripLog';
import { logNoInternet } from '../telemetry/events';

export type Placeholder = 'startLocationPlaceholder' | 'stopLocationPlaceholder';

const LOOKUP_LIMIT_MILLIS = 10_000;
const MAX_LENGTH = 255;

/** The address of a trip's end that has no place yet. The server gets it with the whole trip. Never rejects. */
export async function setPlaceholder(trip: Trip, name: Placeholder): Promise<void> {
  const isStop = name === 'stopLocationPlaceholder';
  if (trip[name] || (isStop ? trip.stopLocationId : trip.startLocationId)) {
    return;
  }
  try {
    if (!(await network().isReachable())) {
      logNoInternet(name);
      return;
    }
    const point = isStop ? getLastValidRoutePoint(trip.route) : findFirstValid(trip);
    if (!point) {
      return;
    }
    const text = await addBackgroundTimeout(getLocationPlaceholder(point.lat, point.lon), LOOKUP_LIMIT_MILLIS, name);
    // Meanwhile a logout may have closed the log.
    if (text && trip.isValid()) {
      TripDAO().setValue(trip, name, text.slice(0, MAX_LENGTH));
      TripLog.write(trip.id, isStop ? LogItemType.SET_PLACEHOLDER_STOP : LogItemType.SET_PLACEHOLDER_START);
    }
  } catch (error) {
    logRecoverableException(error, `placeholders # ${name}`);
  }
}

/** Every new location asks for it, so it doesn't look through a whole route, which lies in the order of time. */
function findFirstValid({ route }: Trip): Coordinate | undefined {
  for (const point of route) {
    if (!point.invalid) {
      return point;
    }
  }
  return undefined;
}
