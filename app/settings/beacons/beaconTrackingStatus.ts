import { isFirstDevice } from '../../autotracking/autoTrackingSwitch';
import {
  isAutoTrackingGlobalSwitchOnOrPaused,
  isBeaconTrackingConfigured,
} from '../../domain/autoTracking/trackingSettings';
import { getBeaconTrackingPermissionsStatus } from '../../permissions/permissions';
import { logTrackingStatusOnBeaconConnected } from '../../telemetry/events';

/** Whether a beacon that was just connected will start trips. */
export type BeaconTrackingStatus = 'active' | 'configured_but_turned_off' | 'need_permission_or_config';

export async function getBeaconTrackingStatus(): Promise<BeaconTrackingStatus> {
  const permissions = await getBeaconTrackingPermissionsStatus();
  const inputs = {
    permissions,
    beacon_method: isBeaconTrackingConfigured(),
    global_autotracking_switch: isAutoTrackingGlobalSwitchOnOrPaused(),
    // After the user has added their first beacon and answered the permission requests, beacon tracking switches on.
    first_device: isFirstDevice(),
  };
  const status = getStatus(inputs);
  logTrackingStatusOnBeaconConnected(status, true, inputs);
  return status;
}

function getStatus(inputs: Record<string, boolean>): BeaconTrackingStatus {
  if ((inputs.beacon_method && inputs.global_autotracking_switch) || (inputs.first_device && inputs.permissions)) {
    return 'active';
  }
  return inputs.beacon_method && inputs.permissions ? 'configured_but_turned_off' : 'need_permission_or_config';
}
