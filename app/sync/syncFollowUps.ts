import type { RecordValues } from '../database/recordTypes';
import type { OrganisationRecord } from '../database/schemas/organisation';
import type { VehicleRecord } from '../database/schemas/vehicle';
import { deleteDevice, getDevicesOfVehicle } from '../domain/beaconDevices';
import { getVehicleIdToShowInstead } from '../domain/vehicleOfNewTrip';
import { isActiveVehicleId } from '../domain/vehicles';
import { isOrganisationActive } from '../domain/workplaces';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { StorageKey } from '../foundation/storageKeys';
import { logSyncReceivedChanges } from '../telemetry/events';
import type { SyncRun } from './syncAnswer';

// These functions adjust the chosen vehicle and other settings when vehicles or workplaces were added, archived or
// deleted. They look at the stored records instead of the received ones, because an answer also contains what this
// phone has sent, and the user may have undone that since.

export function updateVehicleSettings(run: SyncRun, received: readonly RecordValues<VehicleRecord>[]): void {
  if (received.length === 0) {
    return;
  }
  const ids = received.map(({ id }) => id as string);
  const removedIds = ids.filter((id) => !isActiveVehicleId(id));
  const defaultId = keyValueStorage.get(StorageKey.DEFAULT_VEHICLE);
  const activeIds = ids.filter((id) => isActiveVehicleId(id));
  const newDefaultId = defaultId || activeIds.length === 0 ? undefined : getVehicleIdToShowInstead(activeIds);
  if (newDefaultId) {
    keyValueStorage.set(StorageKey.DEFAULT_VEHICLE, newDefaultId);
  }
  if (newDefaultId && !run.currentVehicle) {
    run.events.notifyListeners('setCurrentVehicle', newDefaultId);
  } else if (removedIds.length > 0) {
    replaceRemovedVehicles(run, removedIds, defaultId);
  } else if (!run.currentVehicle) {
    run.events.notifyListeners('setCurrentVehicle', defaultId);
  }
}

export function updateOrganisationSettings(
  { events }: SyncRun,
  received: readonly RecordValues<OrganisationRecord>[],
): void {
  for (const { id } of received) {
    if (!isOrganisationActive(id)) {
      events.notifyListeners('organisationDeletedOrArchived', id as string);
    }
  }
}

function replaceRemovedVehicles(
  { currentVehicle, events }: SyncRun,
  removedIds: readonly string[],
  defaultId: string | undefined,
): void {
  const replacementId = getVehicleIdToShowInstead();
  let isCurrentRemoved = false;
  let isDefaultRemoved = false;
  for (const id of removedIds) {
    if (replacementId && id === defaultId) {
      keyValueStorage.set(StorageKey.DEFAULT_VEHICLE, replacementId);
      isDefaultRemoved = true;
    }
    isCurrentRemoved ||= id === currentVehicle?.id;
    deleteSingleDevice(id, events);
    events.notifyListeners('vehicleDeletedOrArchived', id);
  }
  if (replacementId && (isCurrentRemoved || (isDefaultRemoved && !currentVehicle))) {
    events.notifyListeners('setCurrentVehicle', replacementId);
  }
}

/**
 * Deletes the beacon of a vehicle that was archived or deleted. If the vehicle has several beacons, they all stay,
 * because it is unclear which of them are gone.
 */
function deleteSingleDevice(vehicleId: string, events: SyncRun['events']): void {
  const devices = getDevicesOfVehicle(vehicleId);
  const deviceId = devices.length === 1 ? devices[0]?.id : undefined;
  if (deviceId) {
    deleteDevice(deviceId, false);
    events.notifyListeners('deviceUpdate');
    logSyncReceivedChanges('vehicle_device_deleted_via_sync', { deviceId });
  }
}
