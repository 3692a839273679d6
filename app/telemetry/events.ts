import { keyValueStorage } from '../foundation/keyValueStorage';
import { logError } from '../foundation/log';
import { LogUtilEvents } from '../foundation/logUtilEvents';
import { StorageKey } from '../foundation/storageKeys';
import { analytics } from '../platform/analytics';

interface MemoryFigures {
  Max: number;
  Total: number;
  Used: number;
}

export function logMemoryUsage(context: string, figures?: MemoryFigures): void {
  log('memory_usage', { type: 'event', context, ...figures });
}

/** A newer table of texts was taken from the server. */
export function logTranslationUpdateOTA(locale: string, revision: string): void {
  log('translation_update_ota', { type: 'event', locale, revision });
}

interface GraphQlOperationOutcome {
  name: string;
  milliseconds: number;
  /** Length of the answer's data as JSON; 0 after a failure. */
  characters: number;
  isError: boolean;
  timeout: boolean;
  /** Missing when the phone cannot tell. */
  hasInternetConnection?: boolean;
}

export function logGraphQlOperationOutcome(outcome: GraphQlOperationOutcome): void {
  log('graphql_operation_outcome', { type: 'request', ...outcome });
}

/** Tells only changes, since the state is read often. `isOn` is missing when the app may not know it. */
export function logBluetoothStateIfAppropriate(isOn: boolean | undefined): void {
  const stored = keyValueStorage.get(StorageKey.BLUETOOTH_STATE);
  const previous = stored === 'ON' ? true : stored === 'OFF' ? false : undefined;
  if (isOn !== previous) {
    log('bluetooth_status_change', { type: 'event', currentStatus: isOn, previousStatus: previous });
    keyValueStorage.set(StorageKey.BLUETOOTH_STATE, isOn === undefined ? 'UNKNOWN' : isOn ? 'ON' : 'OFF');
  }
}

/** Auto tracking was switched on again after a former migration had switched it off. */
export function logAppInstallationMigrationFix(method: string): void {
  log('app_installation_migration_fix', { type: 'event', method });
}

/** The analytics service takes names of up to 40 characters. */
function log(name: string, params: Record<string, unknown>): void {
  LogUtilEvents.onConlogFirebaseNoBreadcrumb({ name, data: params });
  analytics()
    .logEvent(name.slice(0, 40), params)
    .catch((error) => logError(error, 'firebase#logEvent'));
}
