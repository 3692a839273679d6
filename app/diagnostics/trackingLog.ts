import { isInternalUser } from '../database/user';
import { isRealmInitialized } from '../database/userDatabase';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { logError } from '../foundation/log';
import { setTrackingLog } from '../foundation/logUtil';
import { StorageKey } from '../foundation/storageKeys';
import { writeLog } from '../locationSdk/geoLib';
import { isTrackingLogEnabled } from '../rollout/featureFlags';

/**
 * Copies the lines of the tracking log channels to the location SDK's log. Call this after initialising the key-value
 * store.
 */
export function startTrackingLog(): void {
  setTrackingLog((line, data) => addTrackingLog(line, 3, data));
}

export interface TrackingDiagnosticsEnabledState {
  /** Whether this user can have the tracking diagnostics log at all. */
  featureEnabled: boolean;
  disabledByUser: boolean;
}

export function getTrackingDiagnosticsEnabledState(): TrackingDiagnosticsEnabledState {
  return {
    featureEnabled: isTrackingLogEnabled() || isInternalUser(),
    disabledByUser: Boolean(keyValueStorage.get(StorageKey.STOP_TRACKING_DIAGNOSTICS_LOG)),
  };
}

export function isTrackingDiagnosticsLogEnabled(): boolean {
  if (!isRealmInitialized()) {
    return false;
  }
  const { featureEnabled, disabledByUser } = getTrackingDiagnosticsEnabledState();
  return featureEnabled && !disabledByUser;
}

const LOGGER_METHODS = { 1: 'error', 2: 'warn', 3: 'debug', 4: 'info', 5: 'notice' } as const;

/**
 * Adds a line to the location SDK's log, which users can send to support. Keep this fast: it runs for every location.
 */
export function addTrackingLog(line: string, level: keyof typeof LOGGER_METHODS = 3, data?: unknown): void {
  try {
    if (isTrackingDiagnosticsLogEnabled()) {
      const text = `\u{1F49A} ${line}${data ? ` | ${JSON.stringify(data)}` : ''}`;
      writeLog(LOGGER_METHODS[level], text);
    }
  } catch (error) {
    logError(error, 'logUtil#addTrackingLog');
  }
}
