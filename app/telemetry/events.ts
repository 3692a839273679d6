import { keyValueStorage } from '../foundation/keyValueStorage';
import { LogUtilEvents } from '../foundation/logUtilEvents';
import { StorageKey } from '../foundation/storageKeys';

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

/** Tells only changes, since the state is read often. `isOn` is missing when the app may not know it. */
export function logBluetoothStateIfAppropriate(isOn: boolean | undefined): void {
  const stored = keyValueStorage.get(StorageKey.BLUETOOTH_STATE);
  const previous = stored === 'ON' ? true : stored === 'OFF' ? false : undefined;
  if (isOn !== previous) {
    log('bluetooth_status_change', { type: 'event', currentStatus: isOn, previousStatus: previous });
    keyValueStorage.set(StorageKey.BLUETOOTH_STATE, isOn === undefined ? 'UNKNOWN' : isOn ? 'ON' : 'OFF');
  }
}

function log(name: string, data: Record<string, unknown>): void {
  LogUtilEvents.onConlogFirebaseNoBreadcrumb({ name, data });
}
