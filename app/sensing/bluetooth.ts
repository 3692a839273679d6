import { getBluetoothPermissionStatus, grantedOrIrrelevant } from '../autotracking/permissions';
import { bluetooth } from '../platform/bluetooth';
import { logBluetoothStateIfAppropriate } from '../telemetry/deviceStateEvents';

/** False also when the app may not know it. */
export async function isBluetoothOn(): Promise<boolean> {
  if (!grantedOrIrrelevant(await getBluetoothPermissionStatus())) {
    logBluetoothStateIfAppropriate(undefined);
    return false;
  }
  const isOn = (await bluetooth().getState()) === 'PoweredOn';
  logBluetoothStateIfAppropriate(isOn);
  return isOn;
}
