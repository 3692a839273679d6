import { defineService } from './service';
import type { Turns } from './turns.types';

/** Timers stand still on Android while no screen is shown. */
export const turns = defineService<Turns>(() => ({
  next: (callback) => {
    setImmediate(callback);
  },
}));
