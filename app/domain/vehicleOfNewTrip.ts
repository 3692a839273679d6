import type { LiveRecord } from '../database/engine/types';
import type { VehicleRecord } from '../database/schemas/vehicle';
import { TrackingState } from '../database/trackingState';
import { isAutoTrackedTrip, type StartType } from '../database/tripCodes';
import { DeviceDAO, VehicleDAO } from '../database/userDatabase';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { StorageKey } from '../foundation/storageKeys';
import { type AutoTrackingSettings, VehicleStrategy } from './autoTracking/trackingSettings';
import { getLatestGpsTrip, getLatestTrip } from './tripQueries';
import { getVehicle, isActiveVehicleId } from './vehicles';

// Which vehicle a trip gets, by the way in which it comes about, and which one the screens show: the next trip that is
// started or entered by hand gets that one.

type Vehicle = LiveRecord<VehicleRecord>;

/** For trips that are started or entered by hand. The vehicle on show is taken even when it was archived since. */
export function getVehicleOfTripByHand(shownVehicleId?: string | null): Vehicle | undefined {
  return getVehicle(shownVehicleId) ?? getVehiclesInUse()[0];
}

/** For trips that start by themselves, as their settings say. */
export function getVehicleIdOfAutomaticTrip(settings: AutoTrackingSettings): string | null | undefined {
  switch (settings.vehicleSelectionStrategy) {
    case VehicleStrategy.FIXED_VEHICLE:
      return settings.vehicleId;
    case VehicleStrategy.PREVIOUS_TRIP:
      return getIdInUse(getLatestGpsTrip()?.vehicleId);
    default:
      return undefined;
  }
}

/** For every trip whose recording begins. That of the beacon comes first; an archived one is replaced. */
export function getVehicleIdOfRecordedTrip(
  startedBy: StartType,
  deviceId: string | null | undefined,
  automaticVehicleId: string | undefined,
): string | undefined {
  const beaconVehicleId = deviceId ? DeviceDAO().get(deviceId)?.vehicleId : undefined;
  const chosenId = isAutoTrackedTrip({ startedBy }) ? automaticVehicleId : TrackingState.get().startingVehicleId;
  return getIdInUse(beaconVehicleId || chosenId);
}

/** When the app starts: the vehicle that the person last chose, or else the one last driven. */
export function getVehicleToShow(): Vehicle | undefined {
  const vehicles = getVehiclesInUse();
  const chosenId = keyValueStorage.get(StorageKey.DEFAULT_VEHICLE);
  return (chosenId && vehicles.find(({ id }) => id === chosenId)) || getLatestDrivenVehicle(vehicles);
}

/** When the vehicle on show is gone, or none was there: the one last driven, if it is in use and among those given. */
export function getVehicleIdToShowInstead(amongIds?: readonly unknown[]): string | undefined {
  const vehicles = getVehiclesInUse();
  const choice = amongIds ? vehicles.filtered('id IN $0', amongIds) : vehicles;
  const latest = getLatestDrivenVehicle(choice);
  return latest && vehicles.includes(latest) ? latest.id : choice[0]?.id;
}

/** For sums over many trips. */
export function findVehicleOfLatestTrip(): Vehicle | undefined {
  const vehicles = getVehiclesInUse();
  return vehicles.length === 1 ? vehicles[0] : (getVehicle(getLatestTrip()?.vehicleId) ?? vehicles[0]);
}

/** Also for an odometer reading. Throws when the person has no vehicle. */
export function getVehicleOfLatestTrip(): Vehicle {
  const vehicle = findVehicleOfLatestTrip();
  if (!vehicle) {
    throw new Error('vehicle is undefined');
  }
  return vehicle;
}

const getVehiclesInUse = () => VehicleDAO().getAllActiveNotArchived();

const getIdInUse = (id?: string | null) => (id && isActiveVehicleId(id) ? id : getVehiclesInUse()[0]?.id);

/** The vehicle of the latest recorded trip, also when it was archived since. */
function getLatestDrivenVehicle(vehicles: ReturnType<typeof getVehiclesInUse>): Vehicle | undefined {
  const vehicleId = vehicles.length === 1 ? undefined : getLatestGpsTrip()?.vehicleId;
  return vehicleId ? getVehicle(vehicleId) : vehicles[0];
}
