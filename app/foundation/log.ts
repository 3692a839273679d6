/**
 * Marks for the developer's console of a debug build. The release build writes nothing: a failure that somebody must
 * hear of also goes to `notify`.
 */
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

/** Marks a failed operation; `context` names its origin, such as "keyValueStorage#initialize". */
export function logError(error: unknown, context: string): void {
  log(`❌ error in ${context}`, error);
}

/** Marks an exception after which the caller carries on. */
export function logRecoverableException(error: unknown, context: string): void {
  log(`\u2757\uFE0F recoverable exception in ${context}`, error);
}
