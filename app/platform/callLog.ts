interface ServiceCall {
  name: string;
  values: unknown[];
}

export interface CallLog {
  /** The newest calls of this run of the app, oldest first. */
  getLatestCalls(): readonly ServiceCall[];
}

const MAX_CALLS = 100;

/** For outside services that are not connected: what would go to them stays in memory, where a test finds it. */
export function createCallLog() {
  const calls: ServiceCall[] = [];
  return {
    record(name: string, ...values: unknown[]): void {
      calls.push({ name, values });
      calls.splice(0, calls.length - MAX_CALLS);
    },
    getLatestCalls: () => calls,
  };
}
