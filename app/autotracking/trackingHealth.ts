import { keyValueStorage } from '../foundation/keyValueStorage';
import { StorageKey } from '../foundation/storageKeys';

/** Whether the home screen keeps to itself what hinders tracking. */
export function isTrackingHealthIndicatorSuppressed(): boolean {
  return keyValueStorage.get(StorageKey.TRACKING_HEALTH_INDICATOR_SUPPRESSED) === '1';
}

export function setTrackingHealthIndicatorSuppressed(isSuppressed: boolean): void {
  if (isSuppressed) {
    keyValueStorage.set(StorageKey.TRACKING_HEALTH_INDICATOR_SUPPRESSED, '1');
  } else {
    keyValueStorage.remove(StorageKey.TRACKING_HEALTH_INDICATOR_SUPPRESSED);
  }
}
