import { START_TYPE } from '../database/tripCodes';
import type { SdkLocation } from '../platform/locationSdk.types';
import type { DriveStart } from '../sensing/driveEvents';

interface Confirmation {
  /** The user has confirmed that this is a drive, so the trip is valid from its start. */
  isConfirmed?: boolean;
}

export interface DeviceStartData extends Confirmation {
  deviceId: string;
  /** When the beacon was found, if the app waited for the car to move. */
  initiatedAt?: Date;
  /** What was recorded during that wait, oldest first. */
  locations?: SdkLocation[];
}

export interface MotionStartData extends DriveStart, Confirmation {}

/** What a trip is started with. */
export type StartTrackingData =
  | { startType: typeof START_TYPE.MANUAL; manualStartData: { vehicleId?: string } }
  | { startType: typeof START_TYPE.DEVICE; deviceStartData: DeviceStartData }
  | { startType: typeof START_TYPE.MOTION; motionStartData: MotionStartData }
  | { startType: typeof START_TYPE.SHORTCUT };

export function getManualTripStartData(vehicleId?: string): StartTrackingData {
  return { startType: START_TYPE.MANUAL, manualStartData: { vehicleId } };
}

export function getShortcutTripStartData(): StartTrackingData {
  return { startType: START_TYPE.SHORTCUT };
}

export function getDeviceTripStartData(deviceStartData: DeviceStartData): StartTrackingData {
  return { startType: START_TYPE.DEVICE, deviceStartData };
}

export function getMotionTripStartData(motionStartData: MotionStartData): StartTrackingData {
  return { startType: START_TYPE.MOTION, motionStartData };
}
