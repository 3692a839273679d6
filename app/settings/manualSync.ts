import { getUser } from '../database/user';
import { t } from '../localization/translations';
import { alerts } from '../platform/alerts';
import { trySyncWhenIdle } from '../sync/syncUtils';

/** Tells how it ended. A sync that fails leaves the time of the last one as it was. */
export async function syncByHand(isConnected: boolean): Promise<void> {
  if (!isConnected) {
    alerts().show(t('no_internet'));
    return;
  }
  const former = getUser()?.lastSyncTime?.getTime();
  await trySyncWhenIdle();
  const isDone = getUser()?.lastSyncTime?.getTime() !== former;
  alerts().show(t(isDone ? 'settings.sync_done' : 'settings.sync_error'));
}
