import { clock } from '../platform/clock';

/** Calls `callback` once, also while the app is in the background, and gives the id to clear it with. */
export function setBackgroundTimeout(callback: () => void, millis: number): number {
  return clock().setTimeout(callback, millis);
}

/** An id that has fired or was cleared is ignored. */
export function clearBackgroundTimeout(id: number): void {
  clock().clearTimeout(id);
}
