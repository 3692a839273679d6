import type { NearbyDeviceRecord } from '../database/schemas/nearbyDevice';
import type { TripRecord } from '../database/schemas/trip';
import { TrackingState } from '../database/trackingState';
import { START_TYPE } from '../database/tripCodes';
import { DeviceDAO, TripDAO } from '../database/userDatabase';
import { getDistanceInUnit } from '../domain/distanceUnits';
import { calculateReimbursement } from '../domain/reimbursement';
import type { Trip } from '../domain/tripQueries';
import { getVehicle } from '../domain/vehicles';
import { now } from '../foundation/clock';
import { LogItemType } from '../foundation/logItem';
import {
  sendDeviceStartedTripNotification,
  sendMotionStartedTripNotification,
} from '../notifications/tripNotifications';
import * as TripLog from '../sensing/tripLog';
import { getCurrentTrip, getCurrentTripId } from '../trackingState/currentTrip';
import { TrackingFlow } from '../trackingState/trackingFlow';
import { askForMissingRate, chooseForTrip } from './tripCreation';

// Changes of the trip that is being recorded. The server hears of them with the whole trip, when it stops.

/** The trip counts as a real drive: it is kept when its recording stops. */
export function validateTrip(): void {
  const trip = getCurrentTrip();
  if (trip && !trip.validated) {
    TrackingState.set({ tripValidated: true });
    TripDAO().setValue(trip, 'validated', true);
  }
}

/** The trip is deleted when its recording stops. */
export function invalidateTrip(): void {
  TrackingState.set({ tripValidated: false });
  const trip = getCurrentTrip();
  if (trip?.validated) {
    TripDAO().setValue(trip, 'validated', false);
  }
}

/** `distanceFromStart` is in metres; `deviceId` names the beacon that is still in range. */
export function validateTripAndWriteTripLogEntry(
  trip: Pick<TripRecord, 'id'>,
  notifiesPerson: boolean,
  distanceFromStart: number,
  deviceId?: string,
): void {
  TripLog.write(trip.id, LogItemType.VALIDATE, { message: 'validated', device: deviceId, distanceFromStart });
  validateTrip();
  if (notifiesPerson) {
    const send = deviceId ? sendDeviceStartedTripNotification : sendMotionStartedTripNotification;
    send(trip.id);
  }
}

/** Without it no beacon can tell that the car was left. */
export function bluetoothStateChanged(bluetoothState: boolean): void {
  const tripId = TrackingFlow.getCurrentState() === 'TRACKING' ? getCurrentTripId() : undefined;
  if (tripId) {
    TripLog.write(tripId, LogItemType.BLUETOOTH, { bluetoothState });
  }
}

/** The person sits in another car than the one whose beacon started the trip. */
export function switchTripDevice(nearbyDevice: Pick<NearbyDeviceRecord, 'deviceId'>): void {
  const trip = getCurrentTrip();
  if (trip) {
    TripLog.write(trip.id, LogItemType.SWITCH_DEVICE, { device: nearbyDevice.deviceId });
    setTripDevice(nearbyDevice, trip);
  }
}

function setTripDevice({ deviceId }: Pick<NearbyDeviceRecord, 'deviceId'>, trip: Trip): void {
  if (!DeviceDAO().get(deviceId)) {
    return;
  }
  const choices = chooseForTrip(trip.id, trip.startAt ?? now(), START_TYPE.DEVICE, deviceId, getChosen(trip));
  const distance = getDistanceInUnit(trip, getVehicle(choices.vehicleId)?.distanceUnit);
  const reimbursementSubunit = calculateReimbursement(distance, choices.reimbursementRate);
  TripDAO().set(trip, () => Object.assign(trip, { ...choices, distance, deviceId, reimbursementSubunit }));
  askForMissingRate(trip.id);
}

/** What the person has pressed since the trip began. */
function getChosen({ log, vehicleId, tripTypeId, organisationId }: Trip) {
  const edits = new Set(log.map(({ type }) => type));
  return {
    ...(edits.has(LogItemType.EDIT_VEHICLE) && { vehicleId }),
    ...(edits.has(LogItemType.EDIT_TRIPTYPE) && { tripTypeId }),
    ...(edits.has(LogItemType.EDIT_ORGANISATION) && { organisationId }),
  };
}
