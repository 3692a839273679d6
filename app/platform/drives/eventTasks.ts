import type { BackgroundTaskPayload, BackgroundTasks } from '../backgroundTasks.types';
import { clock } from '../clock';

interface EventTasks extends BackgroundTasks {
  /**
   * Hands the app an event: never while the call that caused it still runs, with the time at which it was made, and also
   * in the foreground. Settles with the app's work on it.
   */
  run(name: string, payload: BackgroundTaskPayload): Promise<void>;
  /** Tasks whose handler has not ended yet: for so long the phone lets the app run. */
  readonly running: number;
}

export function createEventTasks(): EventTasks {
  const handlers = new Map<string, (payload: BackgroundTaskPayload) => Promise<void>>();
  let running = 0;
  return {
    register: (name, handler) => {
      handlers.set(name, handler);
    },
    async run(name, payload) {
      const event = { epoch_timestamp: clock().currentTimeMillis(), ...payload };
      await new Promise<void>((resolve) => {
        clock().setTimeout(resolve, 0);
      });
      running += 1;
      try {
        await handlers.get(name)?.(event);
      } finally {
        running -= 1;
      }
    },
    get running() {
      return running;
    },
  };
}
