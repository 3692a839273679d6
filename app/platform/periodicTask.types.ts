/** Wakes the app now and then, also in the background. Each event must be finished, or the phone wakes it less. */
export interface PeriodicTask {
  configure(
    minimumIntervalMinutes: number,
    onEvent: (taskId: string) => Promise<void>,
    onTimeout: (taskId: string) => void,
  ): Promise<void>;
  start(): Promise<void>;
  stop(): Promise<void>;
  finish(taskId: string): void;
}
