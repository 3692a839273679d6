import { getDistanceBetweenLatLngs } from '../domain/distances';
import { isDeviceNearby } from '../domain/nearbyDevices';
import { getTripLimits } from '../domain/tripLimits';
import { now } from '../foundation/clock';
import { millisSince } from '../foundation/dates';
import { EventEmitter } from '../foundation/eventEmitter';
import { notify } from '../foundation/logUtil';
import type { SdkLocation } from '../platform/locationSdk.types';
import { processState } from '../platform/processState';
import { logDeferredTripActivated, logTripDeferred } from '../telemetry/events';
import { LocationEvents } from '../trackingState/locationEvents';
import { TrackingFlow } from '../trackingState/trackingFlow';
import { DeferredTrackingState } from './deferredTrackingState';
import { GeoLibConfiguration } from './geoLibConfiguration';

export interface DeferredTrip {
  deviceId: string;
  initiatedAt: Date;
  /** Recorded since the beacon was found, oldest first. The event contains only those since the car left. */
  locations: SdkLocation[];
}

/** If the location where the car was parked is older than this, the trip begins without it. */
const MAX_PARKED_LOCATION_AGE_MILLIS = 60_000;

const memory = processState(() => ({ isInitialized: false, trip: undefined as DeferredTrip | undefined }));

/**
 * The phone may find the beacon of a car that is parked beside the house. While the phone is resting, the trip of that
 * beacon waits here. It starts when the phone moves and the beacon is still nearby, and gets the locations that were
 * recorded meanwhile.
 */
class DeferredTripModuleEmitter extends EventEmitter<{ deferredTripBecameActive: DeferredTrip }> {
  initialize(): void {
    if (memory.isInitialized) {
      return;
    }
    memory.isInitialized = true;
    LocationEvents.addListener('onLocation', (location) => memory.trip?.locations.push(location));
    DeferredTrackingState.initialize();
    DeferredTrackingState.addListener('deferredStateEnter', (position) => {
      if (position && memory.trip?.locations.length === 0) {
        memory.trip.locations.push(position);
      }
    });
    DeferredTrackingState.addListener('deferredStateExit', () => this.endWait());
  }

  /** Returns whether the trip now waits for the phone to move. If it doesn't, the caller starts the trip. */
  regionDidEnter(deviceId: string): boolean {
    if (TrackingFlow.getCurrentState() !== 'IDLE' || !DeferredTrackingState.inDeferredState()) {
      return false;
    }
    const wasDeferred = memory.trip !== undefined;
    memory.trip = { deviceId, initiatedAt: now(), locations: [] };
    GeoLibConfiguration.deferredTripInitiated().catch(notify);
    logTripDeferred(deviceId, wasDeferred, DeferredTrackingState.strategy);
    return true;
  }

  regionDidExit(deviceId: string): void {
    if (memory.trip?.deviceId === deviceId) {
      memory.trip = undefined;
      GeoLibConfiguration.deferredTripCancelled().catch(notify);
    }
  }

  private endWait(): void {
    const { trip } = memory;
    memory.trip = undefined;
    if (trip && isDeviceNearby(trip.deviceId)) {
      const { deviceId, initiatedAt } = trip;
      const locations = getLocationsSinceLeaving(trip.locations);
      this.notifyListeners('deferredTripBecameActive', { deviceId, initiatedAt, locations });
      logDeferredTripActivated(deviceId, millisSince(initiatedAt), locations.length, DeferredTrackingState.strategy);
    }
    // The phone may sleep again, unless the trip has started.
    GeoLibConfiguration.deferredTripCancelled().catch(notify);
  }
}

export const DeferredTripModule = new DeferredTripModuleEmitter(['deferredTripBecameActive']);

/** Leaves out the time when the car was parked, which may be a whole night. */
function getLocationsSinceLeaving(locations: readonly SdkLocation[]): SdkLocation[] {
  const latestAtPlace = locations.findLastIndex((location) => isSamePlace(location, locations[0]));
  const [place, ...driven] = locations.slice(latestAtPlace);
  return place && millisSince(new Date(place.timestamp)) <= MAX_PARKED_LOCATION_AGE_MILLIS
    ? [place, ...driven]
    : driven;
}

function isSamePlace({ coords }: SdkLocation, other?: SdkLocation): boolean {
  const { latitude, longitude } = other?.coords ?? coords;
  const distance = getDistanceBetweenLatLngs(coords.latitude, coords.longitude, latitude, longitude);
  return distance < getTripLimits().MIN_DISTANCE_BETWEEN_TRIP_ROUTE_POINTS;
}
