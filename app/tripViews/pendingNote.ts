import { clearBackgroundTimeout, setBackgroundTimeout } from '../foundation/backgroundTimeouts';
import { processState } from '../platform/processState';

/** Short enough for who closes the page after the last letter: Safari drops what is written by then. */
const PAUSE_MILLIS = 300;

/** The note that is being written. It is saved when the person pauses, or at once when something needs it. */
const pending = processState(() => ({ save: undefined as (() => void) | undefined, timeout: 0 }));

export function saveNoteLater(save: () => void): void {
  clearBackgroundTimeout(pending.timeout);
  pending.save = save;
  pending.timeout = setBackgroundTimeout(saveNoteNow, PAUSE_MILLIS);
}

export function saveNoteNow(): void {
  clearBackgroundTimeout(pending.timeout);
  const { save } = pending;
  pending.save = undefined;
  save?.();
}

export const isNotePending = (): boolean => pending.save !== undefined;
