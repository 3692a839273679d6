import BackgroundTimer from '@boterop/react-native-background-timer';
import type { Clock } from './clock.types';
import { defineService } from './service';

/** The runtime's own timers stand still on Android while no screen is shown, so the phone's serve. */
export const clock = defineService<Clock>(() => ({
  currentTimeMillis: () => Date.now(),
  setTimeout: (callback, delayMillis) => BackgroundTimer.setTimeout(callback, delayMillis),
  clearTimeout: (id) => BackgroundTimer.clearTimeout(id),
}));
