/** The time of the phone, and the timers that run on it: a test that replaces the clock controls both. */
export interface Clock {
  /** Milliseconds since the epoch. */
  currentTimeMillis(): number;
  /** Calls `callback` once, on a later turn, also while the app is in the background. Gives a nonzero id. */
  setTimeout(callback: () => void, delayMillis: number): number;
  /** An id that already fired or was cleared is ignored. */
  clearTimeout(id: number): void;
}
