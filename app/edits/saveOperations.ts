import { saveChanges } from '../database/changeLog';
import type { DataAccess } from '../database/dataAccess';
import type { RecordTypes, RecordValues } from '../database/recordTypes';
import {
  LOCATION_SCHEMA_NAME,
  ODOMETER_READING_SCHEMA_NAME,
  ORGANISATION_SCHEMA_NAME,
  VEHICLE_SCHEMA_NAME,
} from '../database/schemas/schemaNames';
import { LocationDAO, OdometerReadingDAO, OrganisationDAO, VehicleDAO, writeTogether } from '../database/userDatabase';
import type { Coordinate } from '../domain/coordinates';
import { warn } from '../foundation/log';
import { createUuid } from '../platform/uuid';
import { trySync } from '../sync/syncUtils';
import { logCRUDEvent } from '../telemetry/analytics';
import { CREATE, UPDATE } from '../telemetry/eventNames';

// What the person edits in a form. A record and the note that the server must learn of it are stored together or not at
// all, and a failed write reaches the caller. Unchanged values write nothing.

type SavedName = 'Vehicle' | 'Organisation' | 'Location' | 'OdometerReading';

/** The kinds of records by which analytics knows them. */
const ENTITIES: Record<SavedName, string> = {
  Vehicle: 'vehicle',
  Organisation: 'organisation',
  Location: 'location',
  OdometerReading: 'odometer_reading',
};

/** Vehicles are made by the server: an unknown one cannot be saved. */
export function saveVehicle(
  vehicleId: string,
  name: string,
  licensePlate?: string | null,
  odometerUsage?: string | null,
): void {
  const vehicle = VehicleDAO().get(vehicleId);
  if (vehicle) {
    update(VEHICLE_SCHEMA_NAME, VehicleDAO(), vehicle, getDifferences(vehicle, { name, licensePlate, odometerUsage }));
  } else {
    warn('saveVehicle', new Error('NotImplementedException'));
    logCRUDEvent(ENTITIES.Vehicle, CREATE);
    trySync();
  }
}

/** Makes a new workplace when there is none with that id. Without an address the stored one stays. */
export function saveOrganisation(organisationId: string | null | undefined, name: string, address?: string): void {
  const organisation = OrganisationDAO().get(organisationId);
  if (organisation) {
    const values = typeof address === 'string' ? { name, address } : { name };
    update(ORGANISATION_SCHEMA_NAME, OrganisationDAO(), organisation, getDifferences(organisation, values));
  } else {
    create(ORGANISATION_SCHEMA_NAME, OrganisationDAO(), { name, address });
  }
}

export interface LocationValues {
  name?: string | null;
  address?: string | null;
  /** Postal code and town. */
  postalDistrictString?: string | null;
  coords: Coordinate;
  /** Empty when unknown. */
  countryId: string;
  formattedAddress?: string | null;
  isPinPosition?: boolean | null;
  /** The suggested place that the location was taken from. */
  sourceDataId?: string | null;
  dataSource?: string | null;
}

/**
 * Changes a location, or makes one when no id is given, and then answers the new id. `clearsSourceData` says that the
 * address was typed anew, so that what is known of a formerly chosen place no longer holds.
 */
export function saveLocation(
  locationId: string | null | undefined,
  values: LocationValues,
  clearsSourceData = false,
): string | undefined {
  const { coords, sourceDataId, dataSource, ...fields } = values;
  const source = { ...(sourceDataId && { sourceDataId }), ...(dataSource && { dataSource }) };
  if (!locationId) {
    return create(LOCATION_SCHEMA_NAME, LocationDAO(), { ...fields, lat: coords.lat, lon: coords.lon, ...source });
  }
  const location = LocationDAO().get(locationId);
  if (location) {
    const { name, address, postalDistrictString, countryId, isPinPosition } = fields;
    const isMoved = location.lat !== coords.lat || location.lon !== coords.lon;
    update(LOCATION_SCHEMA_NAME, LocationDAO(), location, {
      ...getDifferences(location, {
        name: name || null,
        address: address || null,
        postalDistrictString,
        countryId,
      }),
      ...(isMoved && { lat: coords.lat, lon: coords.lon }),
      ...getDifferences(location, {
        isPinPosition,
        ...(clearsSourceData && { formattedAddress: null, sourceDataId: null, dataSource: null }),
        ...source,
      }),
    });
  }
  return undefined;
}

/** `value` is in thousandths of the vehicle's unit. A coordinate of 0 counts as none. */
export function saveOdometerReading(
  readingId: string | null | undefined,
  readAt: Date,
  value: number,
  vehicleId: string,
  latitude?: number | null,
  longitude?: number | null,
): void {
  const reading = Math.round(value);
  if (!readingId) {
    create(ODOMETER_READING_SCHEMA_NAME, OdometerReadingDAO(), {
      readAt,
      reading,
      vehicleId,
      ...(latitude && { lat: latitude }),
      ...(longitude && { lon: longitude }),
    });
    return;
  }
  const stored = OdometerReadingDAO().get(readingId);
  if (stored) {
    const isMoved = latitude && longitude && (stored.lat !== latitude || stored.lon !== longitude);
    update(ODOMETER_READING_SCHEMA_NAME, OdometerReadingDAO(), stored, {
      ...(stored.readAt.getTime() !== readAt.getTime() && { readAt }),
      ...getDifferences(stored, { reading, vehicleId }),
      ...(isMoved && { lat: latitude, lon: longitude }),
    });
  }
}

/** The given values that are not what is stored; a missing one empties the field. */
function getDifferences<T extends object>(record: T, values: { [Name in keyof T]?: T[Name] }): Partial<T> {
  const differences: Partial<T> = {};
  for (const name of Object.keys(values) as (keyof T)[]) {
    const value = (values[name] ?? null) as T[keyof T];
    if (record[name] !== value) {
      differences[name] = value;
    }
  }
  return differences;
}

function update<Name extends SavedName>(
  type: Name,
  access: DataAccess<RecordTypes[Name]>,
  record: RecordTypes[Name],
  differences: Partial<RecordTypes[Name]>,
): void {
  const attributes = Object.keys(differences);
  if (attributes.length === 0) {
    return;
  }
  writeTogether(() => {
    access.set(record, () => Object.assign(record, differences));
    saveChanges(type, record.id, attributes);
  });
  logCRUDEvent(ENTITIES[type], UPDATE);
  trySync();
}

function create<Name extends SavedName>(
  type: Name,
  access: DataAccess<RecordTypes[Name]>,
  values: RecordValues<RecordTypes[Name]>,
): string {
  const id = createUuid();
  writeTogether(() => {
    access.update({ ...values, id });
    saveChanges(type, id);
  });
  logCRUDEvent(ENTITIES[type], CREATE, id);
  trySync();
  return id;
}
