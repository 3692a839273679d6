import { getUser } from '../database/user';
import { createTrackingLogAndUpload } from '../diagnostics/diagnostics';
import { isTrackingDiagnosticsLogEnabled } from '../diagnostics/trackingLog';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { StorageKey } from '../foundation/storageKeys';
import { type TranslationKey, t } from '../localization/translations';
import { alerts } from '../platform/alerts';
import { isSyncErrorLogEnabled } from '../rollout/featureFlags';
import { SyncModule } from '../sync/syncModule';
import { SyncTracker } from '../sync/syncTracker';
import { trySync } from '../sync/syncUtils';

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
  const userId = getUser()?.id;
  // One that is under way may take minutes, and says nothing of what was edited since it began.
  while (SyncTracker.isSyncing()) {
    await SyncTracker.syncEnd();
  }
  const former = getUser()?.lastSyncTime?.getTime();
  let reason: TranslationKey = 'settings.sync_error';
  const hearOfSize = () => {
    reason = 'syncing.too_large';
  };
  SyncModule.addListener('tooLarge', hearOfSize);
  await trySync();
  SyncModule.removeListener('tooLarge', hearOfSize);
  if (getUser()?.id !== userId) {
    return;
  }
  if (getUser()?.lastSyncTime?.getTime() === former) {
    alerts().show(t(reason));
    return;
  }
  const isLogSent = isTrackingDiagnosticsLogEnabled() && (await createTrackingLogAndUpload());
  alerts().show(t(isLogSent ? 'settings.diagnostics.upload_done' : 'settings.sync_done'));
}
