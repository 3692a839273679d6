import { EventEmitter } from '../foundation/eventEmitter';
import type { SdkLocation } from '../platform/locationSdk.types';

/** Tells of every location that is recorded, after the current trip has had it. */
class LocationEventEmitter extends EventEmitter<{ onLocation: SdkLocation }> {
  onLocation(location: SdkLocation): void {
    this.notifyListeners('onLocation', location);
  }
}

export const LocationEvents = new LocationEventEmitter(['onLocation']);
