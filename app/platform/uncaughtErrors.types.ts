/** Calls the listener with each error that no code has handled. The app then goes on. */
export type OnUncaughtError = (listener: (error: unknown) => void) => void;
