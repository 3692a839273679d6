import { DeviceDAO } from '../database/userDatabase';
import { removeNearbyDevice } from './nearbyDevices';

/** The person's registered beacons, each of which belongs to a vehicle. */
export function deleteDevice(deviceId: string): void {
  const device = DeviceDAO().get(deviceId);
  if (device) {
    DeviceDAO().delete(device);
    removeNearbyDevice(deviceId);
  }
}

export function removeDeviceFromVehicle(vehicleId: string): void {
  const device = DeviceDAO().getAllActive().filtered('vehicleId == $0', vehicleId)[0];
  if (device) {
    deleteDevice(device.id);
  }
}
