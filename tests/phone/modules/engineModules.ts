import type { ModuleTable } from './modules';

/** What React Native's C++ offers on every phone. Follows ReactCommon/react/nativemodule. */
export const engineModules: ModuleTable = {
  NativeMicrotasksCxx: ({ engine }) => ({
    queueMicrotask: (callback: () => void) => queueMicrotask(() => engine.call(callback)),
  }),
  NativeIdleCallbacksCxx({ phone: { clock } }) {
    const deadline = { didTimeout: false, timeRemaining: () => 50 };
    return {
      requestIdleCallback: (callback: (time: typeof deadline) => void) => clock.setTimeout(() => callback(deadline)),
      cancelIdleCallback: (id: number) => clock.clearTimeout(id),
    };
  },
  NativePerformanceCxx: () => ({ now: () => performance.now(), timeOrigin: () => performance.timeOrigin }),
  /** Each flag keeps the value that React Native gives it. */
  NativeReactNativeFeatureFlagsCxx: () => ({}),
  NativeDOMCxx: ({ views }) => views.dom,
};
