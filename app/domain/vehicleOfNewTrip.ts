import type { LiveRecord } from '../database/engine/types';
import type { VehicleRecord } from '../database/schemas/vehicle';
import { TrackingState } from '../database/trackingState';
import { isAutoTrackedTrip, type StartType } from '../database/tripCodes';
import { DeviceDAO, VehicleDAO } from '../database/userDatabase';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { StorageKey } from '../foundation/storageKeys';
import { getAutoTrackingSettings, VehicleStrategy } from './autoTracking/trackingSettings';
import { getLatestGpsTrip, getLatestTrip } from './tripQueries';
import { getVehicle, isActiveVehicleId } from './vehicles';

// Which vehicle a trip gets, by the way in which it comes about, and which one the screens show: the next trip that is
// started or entered by hand gets that one.

type Vehicle = LiveRecord<VehicleRecord>;

/** For trips that are started or entered by hand. The vehicle on show is taken even when it was archived since. */
export function getVehicleOfTripByHand(shownVehicleId?: string | null): Vehicle | undefined {
  return getVehicle(shownVehicleId) ?? getVehiclesInUse()[0];
}

/** For every trip whose recording begins. That of the beacon comes first; an archived one is replaced. */
export function getVehicleIdOfRecordedTrip(
  startedBy: StartType,
  deviceId: string | null | undefined,
): string | undefined {
  const beaconVehicleId = deviceId ? DeviceDAO().get(deviceId)?.vehicleId : undefined;
  return getIdInUse(beaconVehicleId || (isAutoTrackedTrip({ startedBy }) ? getAutomaticId() : getChosenId()));
}

/** As the settings of automatic trips say. */
function getAutomaticId(): string | null | undefined {
  const { vehicleSelectionStrategy, vehicleId } = getAutoTrackingSettings();
  return vehicleSelectionStrategy === VehicleStrategy.FIXED_VEHICLE ? vehicleId : getLatestGpsTrip()?.vehicleId;
}

/** The app's icon and links start a trip without naming a vehicle. */
const getChosenId = () => TrackingState.get().startingVehicleId ?? getVehicleToShow()?.id;

/** When the app starts: the vehicle that the person last chose, or else the one last driven. */
export function getVehicleToShow(): Vehicle | undefined {
  const vehicles = getVehiclesInUse();
  const chosenId = keyValueStorage.get(StorageKey.DEFAULT_VEHICLE);
  return vehicles.find(({ id }) => id === chosenId) ?? getLatestDrivenVehicle(vehicles);
}

/** When the vehicle on show is gone, or none was there: the one last driven, if it is among those given. */
export function getVehicleIdToShowInstead(amongIds?: readonly unknown[]): string | undefined {
  const vehicles = getVehiclesInUse();
  return getLatestDrivenVehicle(amongIds ? vehicles.filtered('id IN $0', amongIds) : vehicles)?.id;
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

/** That of the latest recorded trip, or else the first. */
function getLatestDrivenVehicle(vehicles: ReturnType<typeof getVehiclesInUse>): Vehicle | undefined {
  const vehicleId = vehicles.length === 1 ? undefined : getLatestGpsTrip()?.vehicleId;
  return vehicles.find(({ id }) => id === vehicleId) ?? vehicles[0];
}
