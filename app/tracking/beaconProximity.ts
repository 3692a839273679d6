import type { TripRecord } from '../database/schemas/trip';
import { getDistanceBetweenLatLngs } from '../domain/distances';
import { TOO_INACCURATE } from '../domain/locationValidation';
import { getAllNearbyDevices, getDeviceFromRegion, isDeviceNearby } from '../domain/nearbyDevices';
import { AppStateName, currentAppState } from '../foundation/appState';
import { getConfig } from '../foundation/config';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { logError, logRecoverableException } from '../foundation/log';
import { LogItemType } from '../foundation/logItem';
import { StorageKey } from '../foundation/storageKeys';
import type { SdkLocation } from '../platform/locationSdk.types';
import { requestStateForRegion } from '../sensing/beaconRegionStates';
import * as TripLog from '../sensing/tripLog';
import { notifyRequestStateForRegionEvent } from '../telemetry/assistedBeaconTracking';
import { getCurrentTrip } from '../trackingState/currentTrip';
import { switchTripDevice, validateTripAndWriteTripLogEntry } from './currentTripOperations';

/** So many checks without an answer are passed over before the list of nearby beacons decides. */
const MAX_INCONCLUSIVE_CHECKS = 2;

/** `invalid` tells why the location doesn't count for the route. */
type IncomingLocation = Pick<SdkLocation, 'coords'> & { invalid?: number | null };

interface StartedTrip extends Pick<TripRecord, 'id'> {
  deviceId: string;
  startLat: number;
  startLon: number;
}

/**
 * A trip that a beacon started counts once the car has moved away from where it stood with the beacon still in it. Gives
 * true when the beacon answered and the trip now counts. Never rejects.
 */
export async function checkWhetherDeviceIsNearbyAndValidateTrip(location?: IncomingLocation | null): Promise<boolean> {
  try {
    const trip = getCurrentTrip();
    if (!trip || !isUsable(location) || !isStartedByDevice(trip)) {
      return false;
    }
    if (!isDeviceNearby(trip.deviceId)) {
      switchToLatestNearbyDevice(trip);
      return false;
    }
    const { latitude, longitude } = location.coords;
    const distance = getDistanceBetweenLatLngs(trip.startLat, trip.startLon, latitude, longitude);
    if (trip.validated || distance < getConfig().VALIDATION_DISTANCE_FROM_START_DEVICE_BASED) {
      return false;
    }
    return await validateIfStillNearby(trip, distance);
  } catch (error) {
    logError(error, 'beaconProximity # checkWhetherDeviceIsNearbyAndValidateTrip');
    return false;
  }
}

/** Nothing when it could not be found out. */
export async function isAnyDeviceNearby(): Promise<boolean | undefined> {
  try {
    return (await requestStateForRegion()).some(({ state }) => state === 'inside');
  } catch (error) {
    logRecoverableException(error, 'beaconProximity # isAnyDeviceNearby');
    return undefined;
  }
}

function isUsable(location?: IncomingLocation | null): location is IncomingLocation {
  return Boolean(location) && !location?.invalid && (location?.coords.accuracy ?? Infinity) < TOO_INACCURATE;
}

function isStartedByDevice(trip: Partial<TripRecord>): trip is StartedTrip {
  return Boolean(trip.deviceId && trip.startLat && trip.startLon);
}

/** The person may have walked past the car whose beacon started the trip, and driven off in another. */
function switchToLatestNearbyDevice(trip: Pick<TripRecord, 'validated'>): void {
  const latest = trip.validated ? undefined : getAllNearbyDevices().sorted('date', true)[0];
  if (latest) {
    switchTripDevice(latest);
  }
}

async function validateIfStillNearby(trip: StartedTrip, distance: number): Promise<boolean> {
  const { deviceId } = trip;
  const validate = () =>
    validateTripAndWriteTripLogEntry(trip, currentAppState() === AppStateName.BACKGROUND, distance, deviceId);

  const isStillNearby = await isCurrentTripDeviceStillNearby();
  // Several locations may have asked at once, and the trip may have ended meanwhile.
  const current = getCurrentTrip();
  if (current?.id !== trip.id || current.validated) {
    return false;
  }
  if (isStillNearby) {
    validate();
  } else if (isStillNearby === false) {
    TripLog.write(trip.id, LogItemType.BEACON_EXIT_BEFORE_VALIDATION, { device: deviceId });
  } else if (countInconclusiveCheck() > MAX_INCONCLUSIVE_CHECKS && isDeviceNearby(deviceId)) {
    validate();
  }
  return isStillNearby === true;
}

/** Nothing when the beacons' states could not be found out. */
async function isCurrentTripDeviceStillNearby(): Promise<boolean | undefined> {
  notifyRequestStateForRegionEvent('isCurrentTripDeviceStillNearby');
  try {
    const answers = await requestStateForRegion();
    const deviceId = getCurrentTrip()?.deviceId;
    return answers.some(({ region, state }) => state === 'inside' && getDeviceFromRegion(region)?.id === deviceId);
  } catch (error) {
    logError(error, 'beaconProximity # isCurrentTripDeviceStillNearby');
    return undefined;
  }
}

/** Counts across trips, up to one beyond those that are passed over. */
function countInconclusiveCheck(): number {
  const count = Number(keyValueStorage.get(StorageKey.NUMBER_OF_IS_DEVICE_NEARBY_TIMEOUTS) ?? 0) + 1;
  if (count <= MAX_INCONCLUSIVE_CHECKS) {
    keyValueStorage.set(StorageKey.NUMBER_OF_IS_DEVICE_NEARBY_TIMEOUTS, String(count));
  }
  return count;
}
