import type { OnUncaughtError } from './uncaughtErrors.types';

export const onUncaughtError: OnUncaughtError = (listener) => {
  addEventListener('error', ({ error }) => listener(error));
  addEventListener('unhandledrejection', ({ reason }) => listener(reason));
};
