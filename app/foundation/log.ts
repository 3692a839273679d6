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
 * Logs a failure that belongs to a normal day, such as a missing connection or permission, in debug builds only. Pass
 * failures that lose something, or that only a mistake in the code can cause, to `notify` instead. `context` says where
 * it failed, such as "translationsCache # putCachedTranslations".
 */
export function logError(error: unknown, context: string): void {
  log(`❌ error in ${context}`, error);
}
