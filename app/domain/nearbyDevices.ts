import type { RecordResults } from '../database/dataAccess';
import type { LiveRecord } from '../database/engine/types';
import type { DeviceRecord } from '../database/schemas/device';
import type { NearbyDeviceRecord } from '../database/schemas/nearbyDevice';
import { DeviceDAO, NearbyDeviceDAO } from '../database/userDatabase';
import { now } from '../foundation/clock';
import { conlogIBeacon } from '../foundation/logUtil';
import { createUuid } from '../platform/uuid';

/** Tells the app's beacons apart. A number of 0 counts as missing. */
export interface IBeaconMinimum {
  minor: number;
  major: number;
}

// Beacons of the person that the phone hears at the moment. Stored, since the process may die in between.

export function getAllNearbyDevices(): RecordResults<NearbyDeviceRecord> {
  const ids = [...DeviceDAO().getAllNotDeleted()].map(({ id }) => id);
  return ids.length > 0 ? NearbyDeviceDAO().getAll('deviceId IN $0', ids) : NearbyDeviceDAO().getEmptyCollection();
}

export function isDeviceNearby(deviceId?: string | null): boolean {
  return Boolean(deviceId) && !getAllNearbyDevices().filtered('deviceId == $0', deviceId).isEmpty();
}

export function isDeviceRegionNearby(region: Partial<IBeaconMinimum>): boolean {
  return isDeviceNearby(getDeviceFromRegion(region)?.id);
}

/** Tells whether the beacon is one of the person's and was not on the list yet. */
export function addNearbyDeviceRegion(beacon: Partial<IBeaconMinimum>): boolean {
  conlogIBeacon('addNearbyDeviceRegion', { major: beacon.major, minor: beacon.minor });
  const device = getDeviceFromRegion(beacon);
  if (!device || isDeviceNearby(device.id)) {
    return false;
  }
  NearbyDeviceDAO().update({ id: createUuid(), deviceId: device.id, date: now() });
  return true;
}

/** Also for a device that is deleted by now. */
export function removeNearbyDevice(deviceId: string): boolean {
  const nearby = NearbyDeviceDAO().getAll('deviceId == $0', deviceId)[0];
  if (nearby) {
    NearbyDeviceDAO().deleteHard(nearby);
  }
  return nearby !== undefined;
}

export function removeNearbyDeviceRegion(region: Partial<IBeaconMinimum>): boolean {
  const device = getDeviceFromRegion(region);
  return device !== undefined && removeNearbyDevice(device.id);
}

export function removeDeletedDevicesFromNearbyDevices(deviceIds: readonly string[]): void {
  deviceIds.forEach(removeNearbyDevice);
}

export function getDeviceFromMajorMinor(major: number, minor: number): LiveRecord<DeviceRecord> | undefined {
  return DeviceDAO().getAllNotDeleted().filtered('major == $0 AND minor == $1', major, minor)[0];
}

export function getDeviceFromRegion({ major, minor }: Partial<IBeaconMinimum>): LiveRecord<DeviceRecord> | undefined {
  return major && minor ? getDeviceFromMajorMinor(major, minor) : undefined;
}
