import { getDevicesOfVehicle } from '../domain/beaconDevices';
import { getVehicle } from '../domain/vehicles';
import { getCurrentTripId } from '../trackingState/currentTrip';
import { isOnStandby } from '../trackingState/standby';
import {
  type DeviceStartData,
  getDeviceTripStartData,
  getManualTripStartData,
  getMotionTripStartData,
  getShortcutTripStartData,
  type MotionStartData,
} from '../trackingState/startTrackingData';
import { TrackingFlow } from '../trackingState/trackingFlow';
import { confirmTrip, switchTripVehicle } from './currentTripOperations';

// Where the ways of asking for a trip end, whether they came through a background task or not.

export function startManualTrip(vehicleId?: string): void {
  const vehicle = getVehicle(vehicleId);
  const tripId = isOnStandby() ? getCurrentTripId() : undefined;
  // The screens show the vehicle that was driven last. If it has a beacon that isn't heard, the person sits in another one.
  if (vehicle && tripId && getDevicesOfVehicle(vehicle.id).isEmpty()) {
    switchTripVehicle(tripId, vehicle);
  } else if (isOnStandby()) {
    confirmTrip();
  } else {
    TrackingFlow.startTracking(getManualTripStartData(vehicleId));
  }
}

export function startDeviceTrip(data: DeviceStartData): void {
  if (data.isConfirmed && isOnStandby()) {
    confirmTrip();
  } else {
    TrackingFlow.startTracking(getDeviceTripStartData(data));
  }
}

export function startMotionTrip(data: MotionStartData): void {
  TrackingFlow.startTracking(getMotionTripStartData(data));
}

export function startShortcutTrip(): void {
  TrackingFlow.startTracking(getShortcutTripStartData());
}
