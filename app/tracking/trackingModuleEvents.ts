import type { DeviceRecord } from '../database/schemas/device';
import type { VehicleRecord } from '../database/schemas/vehicle';
import type { Trip } from '../domain/tripQueries';
import { ScreenEventEmitter } from './screenEventEmitter';

interface Events {
  tripStarted: undefined;
  tripResumed: undefined;
  /** A trip that began by itself turned out to be a drive. */
  tripValidated: undefined;
  /** Nothing when the trip was no drive. */
  tripEnded: Trip | undefined;
  /** The location SDK's code; 0 when it only gave a location that can't be used. */
  gpsError: number;
  tripVehicleChanged: string;
  setLocalizationOptions: VehicleRecord;
  setMostRecentTrip: string;
  markFirstSeenBeacons: DeviceRecord[];
  startTripShortcut: undefined;
  stopTripShortcut: undefined;
}

/** What the screens and the background tasks hear of a recording; they listen through `TrackingModule`. */
export const TrackingModuleEvents = new ScreenEventEmitter<Events>([
  'tripStarted',
  'tripResumed',
  'tripValidated',
  'tripEnded',
  'gpsError',
  'tripVehicleChanged',
  'setLocalizationOptions',
  'setMostRecentTrip',
  'markFirstSeenBeacons',
  'startTripShortcut',
  'stopTripShortcut',
]);
