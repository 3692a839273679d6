import type { RecordResults } from '../database/dataAccess';
import type { LiveRecord } from '../database/engine/types';
import type { LocationRecord } from '../database/schemas/location';
import type { OrganisationRecord } from '../database/schemas/organisation';
import type { TripRecord } from '../database/schemas/trip';
import type { VehicleRecord } from '../database/schemas/vehicle';
import { TripTypeId } from '../database/tripCodes';
import { LocationDAO, OrganisationDAO, VehicleDAO } from '../database/userDatabase';
import { type TranslationKey, t } from '../localization/translations';

/** Archived and deleted vehicles are found as well: their trips still name them. */
export function getVehicle(id?: string | null): LiveRecord<VehicleRecord> | undefined {
  return VehicleDAO().get(id);
}

/** Archived vehicles included. */
export function getAllVehiclesQuery(): RecordResults<VehicleRecord> {
  return VehicleDAO().getAll('deletedAt == null');
}

export function isVehicleActive({ archivedAt, deletedAt }: Pick<VehicleRecord, 'archivedAt' | 'deletedAt'>): boolean {
  return !archivedAt && !deletedAt;
}

export function isActiveVehicleId(id?: string | null): boolean {
  const vehicle = getVehicle(id);
  return vehicle !== undefined && isVehicleActive(vehicle);
}

export function getRandomActiveVehicleId(): string | undefined {
  return VehicleDAO().getAllActiveNotArchived()[0]?.id;
}

export function assertVehicle<Vehicle extends object>(vehicle: Vehicle | null | undefined): asserts vehicle is Vehicle {
  if (!vehicle) {
    throw new Error('vehicle is undefined');
  }
}

export function fetchVehicle(id?: string | null): LiveRecord<VehicleRecord> | undefined {
  return id ? getVehicle(id) : undefined;
}

export function fetchOrganisation(id?: string | null): LiveRecord<OrganisationRecord> | undefined {
  return id ? OrganisationDAO().get(id) : undefined;
}

/** Deleted ones included. */
export function getLocation(id?: string | null): LiveRecord<LocationRecord> | undefined {
  return LocationDAO().get(id);
}

const TRIP_TYPE_NAMES: Record<number, TranslationKey> = {
  [TripTypeId.BUSINESS]: 'trip_types.name.business',
  [TripTypeId.PRIVATE]: 'trip_types.name.private',
  [TripTypeId.MEDICAL]: 'trip_types.name.medical_or_moving',
  [TripTypeId.CHARITY]: 'trip_types.name.charitable',
};

export function getLocalizedTripTypeName({ tripTypeId }: Pick<TripRecord, 'tripTypeId'>): string | undefined {
  const key = TRIP_TYPE_NAMES[tripTypeId ?? TripTypeId.PRIVATE];
  return key && t(key);
}
