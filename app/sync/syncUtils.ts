import { getChangeCount } from '../database/changeLog';
import { getUser } from '../database/user';
import { attemptToSendDiagnosticsLog } from '../diagnostics/diagnostics';
import { addBackgroundTimeout, delay } from '../foundation/asyncHelpers';
import { logRecoverableException } from '../foundation/log';
import { notify } from '../foundation/logUtil';
import { removeOutdatedNotifications } from '../notifications/localNotifications';
import { SyncModule } from './syncModule';
import { SyncTracker } from './syncTracker';

const IDLE_LIMIT_MILLIS = 15_000;
const LEAVING_LIMIT_MILLIS = 5000;

/**
 * Asks for a sync after an edit, also while another runs: the edit then goes with the next one. Resolves when the server
 * has had its chance to learn of it. Never throws.
 */
export async function trySync(): Promise<void> {
  try {
    const user = getUser();
    if (user) {
      await SyncModule.synchronize(user.id, user.authToken);
    }
  } catch (error) {
    logRecoverableException(error, 'syncUtils # trySync');
  }
}

/** `trySync` for who waits for it: where another sync runs, no longer than 15 seconds. It goes on by itself. */
export async function trySyncWhenIdle(): Promise<void> {
  try {
    const isBusy = SyncTracker.isSyncing();
    const sync = trySync();
    await (isBusy ? addBackgroundTimeout(sync, IDLE_LIMIT_MILLIS, 'syncUtils # syncWhenIdle') : sync);
  } catch (error) {
    notify(error);
    logRecoverableException(error, 'syncUtils # trySyncWhenIdle');
  }
}

/** For who waits to sign out, or to go back to a report: a slow network gets some seconds. Never throws. */
export async function sendBeforeLeaving(): Promise<void> {
  if (getChangeCount() > 0) {
    await Promise.race([trySync(), delay(LEAVING_LIMIT_MILLIS)]);
  }
}

/** After each sync; nobody waits for it. */
export function syncSideEffects(): void {
  removeOutdatedNotifications();
  attemptToSendDiagnosticsLog();
}
