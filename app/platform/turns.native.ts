import { defineService } from './service';
import type { Turns } from './turns.types';

/** Timers stand still on Android while no screen is shown, and `setImmediate` lets nothing else go first. */
export const turns = defineService<Turns>(() => ({
  next: (callback) => {
    requestIdleCallback(callback, { timeout: 1 });
  },
}));
