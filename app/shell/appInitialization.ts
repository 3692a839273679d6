import { addBackgroundTimeout, allSettled } from '../foundation/asyncHelpers';
import { setAccessibilityConfigData } from '../foundation/config';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { initializeBugsnag, notify } from '../foundation/logUtil';
import { startTrackingLog } from '../foundation/trackingLog';
import { loadCachedTranslations } from '../localization/translationUpdates';
import { sqlite } from '../platform/sqlite';
import { initializeFirebase } from '../telemetry/analyticsSdk';
import { logAppVersionUpdateIfAppropriate } from '../telemetry/appVersion';
import { initializeNonUserExperiments } from '../telemetry/experiments';
import { warmUpUserIndependentRemoteConfigValues } from '../telemetry/remoteConfig';
import { UserSessionRecorder } from '../telemetry/userSessionRecorder';
import { isFontScalingAllowed } from '../ui/fontScaling';

const STEP_TIMEOUT = 60_000;

/**
 * Brings up the services that need no user. Never rejects: one that fails or hangs does not keep the app from starting.
 * Only the database is waited for as long as it takes, since another tab may have the log open.
 */
export async function appInitialization(): Promise<void> {
  await keyValueStorage.initialize();
  startTrackingLog();
  setAccessibilityConfigData(isFontScalingAllowed());
  // Before the texts are read: those that were downloaded for a former version must not come back.
  logAppVersionUpdateIfAppropriate();
  loadCachedTranslations();
  await allSettled([addBackgroundTimeout(initializeBugsnag(), STEP_TIMEOUT, 'initializeBugsnag')]);
  await initializeDatabase();
  startTelemetry();
}

/** The app does not wait for these: what it knew at the last start, or the defaults, hold until they have answered. */
function startTelemetry(): void {
  allSettled([initializeFirebase(), initializeNonUserExperiments(), warmUpUserIndependentRemoteConfigValues()]);
  UserSessionRecorder.setup();
}

async function initializeDatabase(): Promise<void> {
  sqlite().onProblem(({ kind, fileName, losses, error }) => {
    if (kind !== 'solved' && kind !== 'openElsewhere') {
      notify(error ?? new Error(`The storage is ${kind}`), { kind, fileName, losses });
    }
  });
  // A failure is one of the problems that were just reported.
  await sqlite()
    .initialize()
    .catch(() => {});
}
