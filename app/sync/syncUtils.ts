import { getUser } from '../domain/user';
import { addBackgroundTimeout } from '../foundation/asyncHelpers';
import { attemptToSendDiagnosticsLog } from '../foundation/diagnostics';
import { logRecoverableException } from '../foundation/log';
import { notify } from '../foundation/logUtil';
import { SyncModule } from './syncModule';
import { SyncTracker } from './syncTracker';

const IDLE_LIMIT_MILLIS = 15_000;

/** Sends what waits for the server, if somebody is signed in and no other sync runs. Never throws. */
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

/** As `trySync`; while a sync runs, it first waits for that one's end, 15 seconds at most. */
export async function trySyncWhenIdle(): Promise<void> {
  let stopWaiting = () => {};
  try {
    if (SyncTracker.isSyncing()) {
      const idle = new Promise<void>((resolve) => {
        const listener = () => SyncTracker.isSyncing() || resolve();
        stopWaiting = () => SyncTracker.removeSyncStatusListener(listener);
        SyncTracker.addSyncStatusListener(listener);
      });
      await addBackgroundTimeout(idle, IDLE_LIMIT_MILLIS, 'syncUtils # syncWhenIdle');
    }
    await trySync();
  } catch (error) {
    notify(error);
    logRecoverableException(error, 'syncUtils # trySyncWhenIdle');
  } finally {
    stopWaiting();
  }
}

/** After each sync; nobody waits for it. */
export function syncSideEffects(): void {
  attemptToSendDiagnosticsLog();
}
