import type { LiveRecord, LiveResults } from './engine/types';
import type { RecordTypes, RecordValues } from './recordTypes';
import type { DeviceRecord } from './schemas/device';
import type { NearbyDeviceRecord } from './schemas/nearbyDevice';
import type { OrganisationRecord } from './schemas/organisation';
import type { VehicleRecord } from './schemas/vehicle';

/**
 * What a query of a data-access object answers. Only results of an open database can be observed; `isObservableRealmResults`
 * tells them, and gives the type with listeners.
 */
export interface RecordResults<T>
  extends Omit<LiveResults<T>, 'filtered' | 'sorted' | 'addListener' | 'removeListener'> {
  filtered(condition: string, ...args: unknown[]): RecordResults<T>;
  sorted(property: string, descending?: boolean): RecordResults<T>;
}

/** The key of a record, or the empty field that would have held it. */
export type RecordId = string | number | null | undefined;

/**
 * How the app reads and writes the records of one type. A live record may be changed only through these operations.
 * Each write is one transaction; it stamps `updatedAt`, and when it fails nothing of it remains, the error reporter
 * hears of it and the caller gets the error.
 */
export interface DataAccess<T> {
  /** Soft-deleted records are found as well. */
  get(id: RecordId): LiveRecord<T> | undefined;
  /** All records, soft-deleted ones included, or those that meet the condition; `$0`, `$1` stand for the arguments. */
  getAll(filter?: string, ...args: unknown[]): RecordResults<T>;
  getAllActive(): RecordResults<T>;
  /** Stays empty, and can be narrowed and observed like any other result. */
  getEmptyResults(): RecordResults<T>;
  /** A record of any type. */
  getByNameAndId<Name extends string>(schemaName: Name, id: RecordId): LiveRecord<NamedRecord<Name>> | undefined;
  /** Runs `mutation`, which may change any records, and stamps those handed in. */
  set(records: T | Iterable<T>, mutation: () => void): void;
  setValue<R extends object, Name extends keyof R & string>(record: R, attribute: Name, value: R[Name]): void;
  /** Also notes the change for the next synchronisation. */
  setValueAndChange<Name extends keyof T & string>(record: T, attribute: Name, value: T[Name]): void;
  /** Creates the record, or changes the given fields of the one with the same key. */
  update(values: RecordValues<T>): void;
  /** All are stored, or none. */
  updateAll(values: readonly RecordValues<T>[]): void;
  findAndDeleteAllHard(filter: string, ...args: unknown[]): void;
  deleteAllHard(records: Iterable<T>): void;
  /** Removes for good, without the server hearing of it. */
  deleteHard(records: T | readonly T[]): void;
  /** Soft deletion; `recordChange` false is for records that the server never received. */
  delete(record: T, recordChange?: boolean): void;
}

type NamedRecord<Name extends string> = Name extends keyof RecordTypes ? RecordTypes[Name] : Record<string, unknown>;

export interface VehicleAccess extends DataAccess<VehicleRecord> {
  getActiveVehicleById(id?: string | null): LiveRecord<VehicleRecord> | undefined;
  /** The vehicles to choose from for a new trip; archived ones keep their trips and count as active. */
  getAllActiveNotArchived(): RecordResults<VehicleRecord>;
}

export interface OrganisationAccess extends DataAccess<OrganisationRecord> {
  getAllActiveNotArchived(): RecordResults<OrganisationRecord>;
}

/** `getAllActive` answers only the beacons that the phone has seen at least once. */
export interface DeviceAccess extends DataAccess<DeviceRecord> {
  getAllNotDeleted(): RecordResults<DeviceRecord>;
  /** The beacons whose regions are monitored: seen and in a vehicle, or registered and neither yet. */
  getAllActiveOrNew(): RecordResults<DeviceRecord>;
  getAllUnseen(): RecordResults<DeviceRecord>;
}

export interface NearbyDeviceAccess extends DataAccess<NearbyDeviceRecord> {
  getEmptyCollection(): RecordResults<NearbyDeviceRecord>;
}
