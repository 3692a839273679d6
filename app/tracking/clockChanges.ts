import { TrackingState } from '../database/trackingState';
import type { Coordinate } from '../domain/coordinates';
import { getDistanceBetweenCoords } from '../domain/distances';
import type { Trip } from '../domain/tripQueries';
import { now } from '../foundation/clock';
import { addMilliseconds, subtractMilliseconds } from '../foundation/dates';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { StorageKey } from '../foundation/storageKeys';
import type { SdkLocation } from '../platform/locationSdk.types';
import { processState } from '../platform/processState';
import { getCurrentTrip } from '../trackingState/currentTrip';
import { getNewest, moveInTime } from './growingRoute';

// A person, or the network, may set the phone's clock during a drive. Positions follow the clock or go on with the time of
// the satellites. What is stored of a trip is in the time of the clock as it is now.

/** No clock is exact, and positions take their time to arrive. */
const LARGE_MILLIS = 60_000;
/** In metres per second. A car that just stops or starts tells less. */
const USUAL_SPEED = 15;

const memory = processState(() => ({ latest: undefined as { arrivedAt: number; time: number } | undefined }));

/**
 * Gives a position the time of the phone. Those that are merely old come in a bunch, or again and again, while a clock that
 * differs lets them come as far apart as they were taken. By how much it differs then holds for old ones too, and for the
 * next process: they would else seem to come before those that they follow.
 */
export function toPhoneTime(location: SdkLocation): SdkLocation {
  const arrivedAt = now().getTime();
  const time = Date.parse(location.timestamp);
  const { latest } = memory;
  memory.latest = { arrivedAt, time };
  const advance = latest ? time - latest.time : 0;
  if (latest && advance > 0 && Math.abs(arrivedAt - latest.arrivedAt - advance) < advance / 2) {
    setLead(arrivedAt - time);
  }
  const phoneTime = time + getLead();
  // None comes from the future.
  const believed = phoneTime - arrivedAt > LARGE_MILLIS ? arrivedAt : phoneTime;
  return believed === time ? location : { ...location, timestamp: new Date(believed).toISOString() };
}

/** For what the phone tells of an earlier time, all at once. */
export function inPhoneTime(locations: readonly SdkLocation[]): SdkLocation[] {
  return locations.map((location) => ({
    ...location,
    timestamp: toPhoneDate(new Date(location.timestamp)).toISOString(),
  }));
}

export const toPhoneDate = (date: Date): Date => addMilliseconds(date, getLead());

const getLead = (): number => Number(keyValueStorage.get(StorageKey.CLOCK_LEAD) ?? 0);

function setLead(lead: number): void {
  const change = lead - getLead();
  if (Math.abs(change) <= LARGE_MILLIS) {
    return;
  }
  keyValueStorage.set(StorageKey.CLOCK_LEAD, String(lead));
  const { firstInactivity } = TrackingState.get();
  if (firstInactivity && change > 0) {
    // A car at a red light doesn't stand for longer because the clock was set forward.
    TrackingState.set({ firstInactivity: addMilliseconds(firstInactivity, change) });
  }
}

/**
 * Moves the current trip back in time when the clock was. To be called before anything new is noted of the trip, which
 * would else seem to come before the drive.
 */
export function followClock(next?: SdkLocation): void {
  const trip = getCurrentTrip();
  const newest = trip && getNewest(trip);
  if (!trip || !newest?.time) {
    return;
  }
  const current = now().getTime();
  const millisAhead = newest.time.getTime() - current;
  // One that is further behind is merely late.
  const leastMillis = next ? Math.abs(current - Date.parse(next.timestamp)) : LARGE_MILLIS;
  if (millisAhead > leastMillis) {
    moveBack(trip, millisAhead + (next ? getMillisBetween(newest, next) : 0));
  }
}

function moveBack(trip: Trip, millis: number): void {
  moveInTime(trip, -millis);
  const { firstInactivity } = TrackingState.get();
  if (firstInactivity) {
    TrackingState.set({ firstInactivity: subtractMilliseconds(firstInactivity, millis) });
  }
}

/** Nobody knows how long it really took. */
function getMillisBetween(from: Coordinate, { coords }: SdkLocation): number {
  const speed = Math.max(coords.speed ?? 0, USUAL_SPEED);
  const metres = getDistanceBetweenCoords(from, { lat: coords.latitude, lon: coords.longitude });
  return Math.max(1000, (metres / speed) * 1000);
}
