import type { ModuleTable } from './modules';

/** Follows BackgroundTimerModule.java and RNBackgroundTimer.m, whose timers also run while no screen is shown. */
export const backgroundTimer: ModuleTable = {
  RNBackgroundTimer: (app) => ({
    setTimeout: (id: number, delay: number) =>
      void app.phone.clock.setTimeout(() => app.emit('backgroundTimer.timeout', id), delay),
    addListener: () => {},
    removeListeners: () => {},
  }),
};
