import type { BackgroundTaskPayload, BackgroundTasks } from '../backgroundTasks.types';
import { clock } from '../clock';

interface SimulatedTasks extends BackgroundTasks {
  /**
   * Hands the app an event as the native code does: never while the call that caused it still runs, with the time at
   * which it was made, and also in the foreground.
   */
  run(name: string, payload: BackgroundTaskPayload): void;
  /** Tasks whose handler has not ended yet: for so long the phone lets the app run. */
  readonly running: number;
}

export function createSimulatedTasks(): SimulatedTasks {
  const handlers = new Map<string, (payload: BackgroundTaskPayload) => Promise<void>>();
  let running = 0;
  return {
    register: (name, handler) => {
      handlers.set(name, handler);
    },
    run(name, payload) {
      const event = { epoch_timestamp: clock().currentTimeMillis(), ...payload };
      clock().setTimeout(async () => {
        running += 1;
        try {
          await handlers.get(name)?.(event);
        } finally {
          running -= 1;
        }
      }, 0);
    },
    get running() {
      return running;
    },
  };
}
