import type { OnUncaughtError } from './uncaughtErrors.types';

interface Hermes {
  enablePromiseRejectionTracker?(options: {
    allRejections: boolean;
    onUnhandled(id: number, error: unknown): void;
  }): void;
}

export const onUncaughtError: OnUncaughtError = (listener) => {
  // During development, React Native shows the errors.
  if (!__DEV__) {
    // React Native's own handler ends the app, and a recording with it.
    ErrorUtils.setGlobalHandler((error) => listener(error));
    (HermesInternal as Hermes | null)?.enablePromiseRejectionTracker?.({
      allRejections: true,
      onUnhandled: (_, error) => listener(error),
    });
  }
};
