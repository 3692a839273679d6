import { UserState } from '../database/userState';
import { keyValueStorage } from '../foundation/keyValueStorage';

/** Whether the server switched on the tracking diagnostics log for the signed-in user. */
export function isTrackingLogEnabled(): boolean {
  return isFeatureEnabled('extended_tracking_log');
}

/** Every feature is off until the server says otherwise; the latest answer is kept per user. */
function isFeatureEnabled(name: string): boolean {
  const stored = keyValueStorage.get(`${name}_${UserState.get().userId}`);
  try {
    return stored !== undefined && JSON.parse(stored).variant === 1;
  } catch {
    return false;
  }
}
