import { defineService } from './service';

export interface Clock {
  /** Milliseconds since the epoch. */
  currentTimeMillis(): number;
}

/** The time of the phone. Background timers run on the same clock, so a test that replaces it controls both. */
export const clock = defineService<Clock>(() => ({ currentTimeMillis: () => Date.now() }));
