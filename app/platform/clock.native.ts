import BackgroundTimer from '@boterop/react-native-background-timer';
import type { Clock } from './clock.types';
import { defineService } from './service';

/**
 * On Android, the runtime's own timers stop while no screen is shown, so use the phone's timers. But each of the
 * phone's timers keeps an iPhone awake until it is due, even if it was cleared. Timers that only screens need are
 * therefore the runtime's own, and get negative ids.
 */
export const clock = defineService<Clock>(() => ({
  currentTimeMillis: () => Date.now(),
  setTimeout: (callback, delayMillis, onlyForScreens) =>
    onlyForScreens ? -Number(setTimeout(callback, delayMillis)) : BackgroundTimer.setTimeout(callback, delayMillis),
  clearTimeout: (id) => (id < 0 ? clearTimeout(-id) : BackgroundTimer.clearTimeout(id)),
}));
