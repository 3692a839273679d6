import { bluetooth } from '../platform/bluetooth';
import { logBluetoothStateIfAppropriate } from '../telemetry/deviceStateEvents';
import { getBluetoothPermissionStatus, grantedOrIrrelevant } from './permissions';

/** Returns false if Bluetooth is off, or if the app isn't allowed to check. */
export async function isBluetoothOn(): Promise<boolean> {
  if (!grantedOrIrrelevant(await getBluetoothPermissionStatus())) {
    logBluetoothStateIfAppropriate(undefined);
    return false;
  }
  const isOn = (await bluetooth().getState()) === 'PoweredOn';
  logBluetoothStateIfAppropriate(isOn);
  return isOn;
}
