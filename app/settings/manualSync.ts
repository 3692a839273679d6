import { getUser } from '../database/user';
import { createTrackingLogAndUpload } from '../diagnostics/diagnostics';
import { isTrackingDiagnosticsLogEnabled } from '../diagnostics/trackingLog';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { StorageKey } from '../foundation/storageKeys';
import { t } from '../localization/translations';
import { alerts } from '../platform/alerts';
import { isSyncErrorLogEnabled } from '../rollout/featureFlags';
import { trySyncWhenIdle } from '../sync/syncUtils';

/** Tells how it ended. A sync that fails leaves the time of the last one as it was. */
export async function syncByHand(isConnected: boolean): Promise<void> {
  if (!isConnected) {
    alerts().show(t('no_internet'));
    return;
  }
  if (isSyncErrorLogEnabled()) {
    // Support wants to see now what goes wrong.
    keyValueStorage.remove(StorageKey.SYNC_ERROR_LOG_UPLOAD_THROTTLE_KEY);
  }
  const former = getUser()?.lastSyncTime?.getTime();
  await trySyncWhenIdle();
  if (getUser()?.lastSyncTime?.getTime() === former) {
    alerts().show(t('settings.sync_error'));
    return;
  }
  const isLogSent = isTrackingDiagnosticsLogEnabled() && (await createTrackingLogAndUpload());
  alerts().show(t(isLogSent ? 'settings.diagnostics.upload_done' : 'settings.sync_done'));
}
