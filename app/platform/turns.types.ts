export interface Turns {
  /** Calls `callback` after the work that is going on, as soon while the app is in the background as in front. */
  next(callback: () => void): void;
}
