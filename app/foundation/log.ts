/** Writes to the console in debug builds only. */
export function log(message: string, ...values: unknown[]): void {
  if (__DEV__) {
    console.log(message, ...values);
  }
}

export function warn(message: string, ...values: unknown[]): void {
  if (__DEV__) {
    console.warn(message, ...values);
  }
}

/**
 * Logs a failure that nobody needs to learn of, in debug builds only. Pass other failures to `notify` instead, which
 * also logs them. `context` says where it failed, such as "keyValueStorage#initialize".
 */
export function logError(error: unknown, context: string): void {
  log(`❌ error in ${context}`, error);
}
