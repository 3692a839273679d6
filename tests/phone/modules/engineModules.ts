import type { ModuleTable } from './modules';

/** What React Native's C++ offers on every phone. Follows ReactCommon/react/nativemodule. */
export const engineModules: ModuleTable = {
  NativeMicrotasksCxx: ({ engine }) => ({
    queueMicrotask: (callback: () => void) => queueMicrotask(() => engine.call(callback)),
  }),
  NativeIdleCallbacksCxx: ({ engine }) => ({
    requestIdleCallback(callback: (deadline: object) => void) {
      const task = { isCancelled: false };
      engine.schedule(() => task.isCancelled || callback({ didTimeout: false, timeRemaining: () => 50 }));
      return () => {
        task.isCancelled = true;
      };
    },
    cancelIdleCallback: (cancel: () => void) => cancel(),
  }),
  NativePerformanceCxx: () => ({ now: () => performance.now(), timeOrigin: () => performance.timeOrigin }),
  /** Each flag keeps the value that React Native gives it. */
  NativeReactNativeFeatureFlagsCxx: () => ({}),
  NativeDOMCxx: ({ views }) => views.dom,
};
