import BackgroundTimer from '@boterop/react-native-background-timer';
import type { Clock } from './clock.types';
import { defineService } from './service';

/**
 * The runtime's own timers stand still on Android while no screen is shown, so the phone's serve. But each of those keeps
 * an iPhone awake until its time has come, even if it was cleared. The ids of the runtime's own are negative here.
 */
export const clock = defineService<Clock>(() => ({
  currentTimeMillis: () => Date.now(),
  setTimeout: (callback, delayMillis, onlyForScreens) =>
    onlyForScreens ? -Number(setTimeout(callback, delayMillis)) : BackgroundTimer.setTimeout(callback, delayMillis),
  clearTimeout: (id) => (id < 0 ? clearTimeout(-id) : BackgroundTimer.clearTimeout(id)),
}));
