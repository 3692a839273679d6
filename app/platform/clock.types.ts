/** The time of the phone, and the timers that run on it: a test that replaces the clock controls both. */
export interface Clock {
  /** Milliseconds since the epoch. */
  currentTimeMillis(): number;
  /**
   * Calls `callback` once, on a later turn, also while the app is in the background. Gives a nonzero id. A timer that is
   * `onlyForScreens` may wait for one, and keeps no phone awake.
   */
  setTimeout(callback: () => void, delayMillis: number, onlyForScreens?: boolean): number;
  /** An id that already fired or was cleared is ignored. */
  clearTimeout(id: number): void;
}
