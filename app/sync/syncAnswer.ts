import { ensureAutoTrackingRealmEntriesExist } from '../autotracking/trackingSettings';
import type { DataAccess } from '../database/dataAccess';
import { leaveOutNewerChanges } from '../database/newerChanges';
import type { RecordTypes, RecordValues } from '../database/recordTypes';
import type { UserRecord } from '../database/schemas/user';
import type { VehicleRecord } from '../database/schemas/vehicle';
import { type ServerResource, SyncRecordConverter } from '../database/syncRecordConverter';
import {
  DeviceDAO,
  LocationDAO,
  OdometerReadingDAO,
  OrganisationDAO,
  TagCategoryDAO,
  TagDAO,
  TrackingSettingDAO,
  TripDAO,
  TripTagDAO,
  toArray,
  UserDAO,
  UserOnboardingStepDAO,
  VehicleDAO,
} from '../database/userDatabase';
import { now } from '../foundation/clock';
import { logRecoverableException } from '../foundation/log';
import { removeDeletedDevicesFromNearbyDevices } from '../sensing/nearbyDevices';
import { logDeletedDevicesViaSync } from '../telemetry/deviceStateEvents';
import { deleteSyncChanges } from './changeLog';
import type { SyncResponse } from './parseSyncResponse';
import { handleSyncResponseProcessingErrors, onSyncResponseReceived } from './syncErrors';
import type { SyncEvents } from './syncEvents';
import { updateOrganisationSettings, updateVehicleSettings } from './syncFollowUps';

/** Few enough for the screen to stay quick while a long log arrives. */
const RECORDS_PER_WRITE = 50;

export interface SyncRun {
  userId: string;
  authToken: string;
  /** The first sync of a person on this phone. */
  isInitial: boolean;
  /** The rows of the change log that the request was made from. */
  sentChanges: ReadonlySet<string>;
  currentVehicle?: VehicleRecord;
  events: SyncEvents;
  /** Lets others work when it is time to. Throws when the person's database was closed meanwhile. */
  pause(): Promise<void>;
}

/** Stores what the server sent, type by type, and gives one error for all that failed. */
export async function receiveSyncResponse(run: SyncRun, answer: SyncResponse): Promise<Error | undefined> {
  const errors: Error[] = [];
  try {
    onSyncResponseReceived(answer);
    if (!answer.data) {
      throw new Error('SyncModule # receiveSyncResponse - no data');
    }
    await storeResources(run, groupByType(answer.data), errors);
    updateLatestSyncInfo(run, errors.length === 0 ? answer.syncId : undefined);
    deleteSyncChanges(run.sentChanges);
    ensureAutoTrackingRealmEntriesExist();
  } catch (error) {
    errors.push(toError(error, 'parsing sync response'));
  }
  return handleSyncResponseProcessingErrors(errors, answer.syncId);
}

type Resources = (type: string) => ServerResource[];

function groupByType(data: readonly ServerResource[]): Resources {
  const groups = new Map<string, ServerResource[]>();
  for (const resource of data) {
    const group = groups.get(resource.type);
    if (group) {
      group.push(resource);
    } else {
      groups.set(resource.type, [resource]);
    }
  }
  return (type) => groups.get(type) ?? [];
}

async function storeResources(run: SyncRun, resources: Resources, errors: Error[]): Promise<void> {
  const store = <Name extends keyof RecordTypes>(
    schemaName: Name,
    received: readonly ServerResource[],
    convert: (resources: ServerResource[]) => RecordValues<RecordTypes[Name]>[],
    access: () => DataAccess<RecordTypes[Name]>,
  ) => persistReceivedData(run, schemaName, received, convert, access, errors);
  const convert = SyncRecordConverter;

  const vehicles = await store('Vehicle', resources('vehicle'), convert.vehicles, VehicleDAO);
  const workplaces = await store('Organisation', resources('organisation'), convert.organisations, OrganisationDAO);
  await store('Location', resources('location'), convert.locations, LocationDAO);
  await store(
    'UserOnboardingStep',
    resources('userOnboardingStep'),
    convert.userOnboardingSteps,
    UserOnboardingStepDAO,
  );
  await store('TagCategory', resources('tagCategory'), convert.tagCategories, TagCategoryDAO);
  await store('Tag', resources('tag'), convert.tags, TagDAO);
  await store('TripTag', resources('tripTag'), convert.tripTags, TripTagDAO);
  await store('Trip', resources('trip'), convert.trips, TripDAO);
  await store('OdometerReading', resources('odometerReading'), convert.odometerReadings, OdometerReadingDAO);

  announceTrackingSettings(run, resources('trackingSetting'));
  await store('TrackingSetting', resources('trackingSetting'), convert.trackingSettings, TrackingSettingDAO);

  const countDevices = () => DeviceDAO().getAllNotDeleted().length;
  const deviceCount = countDevices();
  const devices = await store('Device', resources('device'), convert.devices, DeviceDAO);
  if (!run.isInitial && devices.length > 0) {
    followDevices(run, devices, countDevices() !== deviceCount);
  }

  await store(
    'User',
    resources('user'),
    // The token in use stays: the server sends none, or an older one.
    (received) => convert.user(received).map((user) => ({ ...user, authToken: run.authToken })),
    UserDAO,
  );
  updateVehicleSettings(run, vehicles);
  updateOrganisationSettings(run, workplaces);
}

/** Writes some records at a time; those of a write that fails, one by one. Gives all that were received. */
async function persistReceivedData<Name extends keyof RecordTypes>(
  run: SyncRun,
  schemaName: Name,
  received: readonly ServerResource[],
  convert: (resources: ServerResource[]) => RecordValues<RecordTypes[Name]>[],
  access: () => DataAccess<RecordTypes[Name]>,
  errors: Error[],
): Promise<RecordValues<RecordTypes[Name]>[]> {
  const all: RecordValues<RecordTypes[Name]>[] = [];
  for (let start = 0; start < received.length; start += RECORDS_PER_WRITE) {
    await run.pause();
    const converted = convert(received.slice(start, start + RECORDS_PER_WRITE));
    const records = leaveOutNewerChanges(schemaName, converted, run.sentChanges);
    try {
      access().updateAll(records);
    } catch (error) {
      logRecoverableException(error, 'SyncModule # persistReceivedData');
      errors.push(...updateOneByOne(access(), records, schemaName));
    }
    all.push(...converted);
  }
  return all;
}

function updateOneByOne<T>(access: DataAccess<T>, records: RecordValues<T>[], label: string): Error[] {
  return records.flatMap((record) => {
    try {
      access.update(record);
      return [];
    } catch (error) {
      return [toError(error, label)];
    }
  });
}

function announceTrackingSettings({ events }: SyncRun, received: ServerResource[]): void {
  const incomingSettings = SyncRecordConverter.trackingSettings(received);
  if (incomingSettings.length > 0) {
    const currentSettings = toArray(TrackingSettingDAO().getAll('trackingMethod IN $0', ['motion', 'beacon']));
    events.notifyListeners('incomingTrackingSetting', { incomingSettings, currentSettings });
  }
}

function followDevices(
  { events }: SyncRun,
  devices: RecordValues<RecordTypes['Device']>[],
  hasNewCount: boolean,
): void {
  if (hasNewCount) {
    events.notifyListeners('deviceUpdate');
  }
  const deletedIds = devices.filter(({ deletedAt }) => deletedAt).map(({ id }) => id as string);
  if (deletedIds.length > 0) {
    removeDeletedDevicesFromNearbyDevices(deletedIds);
    logDeletedDevicesViaSync(deletedIds);
  }
}

/**
 * Without a `syncId` the person's former one stays: some records could not be stored, and the server has to send them
 * again.
 */
function updateLatestSyncInfo({ userId, events }: SyncRun, syncId: string | undefined): void {
  const user = UserDAO().get(userId);
  if (user) {
    UserDAO().set(user as UserRecord, () => {
      user.lastSync = syncId ?? user.lastSync;
      user.lastSyncTime = now();
    });
    events.notifyListeners('userUpdate', user);
  }
}

function toError(error: unknown, label: string): Error {
  return error instanceof Error ? error : new Error(`error saving ${label}`);
}
