import type { LiveRecord } from '../database/engine/types';
import type { VehicleRecord } from '../database/schemas/vehicle';
import { VehicleDAO } from '../database/userDatabase';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { StorageKey } from '../foundation/storageKeys';
import type { DistanceUnit } from '../localization/countries';
import { FALLBACK_DISTANCE_UNIT, getLatestGpsTrip, getLatestTrip } from './tripQueries';
import { assertVehicle, fetchVehicle } from './vehicles';

type Vehicle = LiveRecord<VehicleRecord>;

interface Vehicles {
  readonly length: number;
  readonly [index: number]: Vehicle;
  find(callback: (vehicle: Vehicle) => boolean): Vehicle | undefined;
}

/** The vehicle that the user last chose, or else the one last driven. */
export function getDefaultVehicle(vehicles: Vehicles): Vehicle | undefined {
  const chosenId = keyValueStorage.get(StorageKey.DEFAULT_VEHICLE);
  return (chosenId && vehicles.find(({ id }) => id === chosenId)) || getLatestUsedVehicle(vehicles);
}

/** The vehicle of the latest recorded trip, also when it was archived since. */
export function getLatestUsedVehicle(vehicles: Vehicles): Vehicle | undefined {
  const vehicleId = vehicles.length === 1 ? undefined : getLatestGpsTrip()?.vehicleId;
  return vehicleId ? fetchVehicle(vehicleId) : vehicles[0];
}

/** Throws when the user has no vehicle. */
export function getMostRecentActiveVehicle(): Vehicle {
  const vehicles = VehicleDAO().getAllActiveNotArchived();
  const vehicle = vehicles.length === 1 ? vehicles[0] : (fetchVehicle(getLatestTrip()?.vehicleId) ?? vehicles[0]);
  assertVehicle(vehicle);
  return vehicle;
}

/** Throws when the user has no vehicle. */
export function getDistanceUnitOfMostRecentActiveVehicle(): DistanceUnit {
  return (getMostRecentActiveVehicle().distanceUnit as DistanceUnit) || FALLBACK_DISTANCE_UNIT;
}
