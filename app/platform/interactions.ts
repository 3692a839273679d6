import type { Interactions } from './interactions.types';
import { defineService } from './service';

/** An endless animation must not keep the task waiting. */
const LONGEST_WAIT_MILLIS = 500;

export const interactions = defineService<Interactions>(() => ({
  runAfter(task) {
    // Safari knows no idle time.
    if (typeof requestIdleCallback !== 'function') {
      const timeout = setTimeout(task, 0);
      return () => clearTimeout(timeout);
    }
    const handle = requestIdleCallback(() => task(), { timeout: LONGEST_WAIT_MILLIS });
    return () => cancelIdleCallback(handle);
  },
}));
