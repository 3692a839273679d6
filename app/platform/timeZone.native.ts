import { getCalendars } from 'expo-localization';
import { defineService } from './service';
import type { TimeZone } from './timeZone.types';

const MINUTE_MILLIS = 60_000;
/** From 14 hours west of Greenwich to 14 hours east. */
const OFFSETS = Array.from({ length: 113 }, (_, index) => (index - 56) * 15 * MINUTE_MILLIS);

/**
 * Hermes keeps the time zone in which the process started, which may be days ago: React Native never tells it of another
 * one. Its formatters ask for theirs.
 */
export const timeZone = defineService<TimeZone>(() => ({
  toPhoneTime(date) {
    const time = date.getTime();
    const known = -date.getTimezoneOffset() * MINUTE_MILLIS;
    try {
      const shown = write(time, getCalendars()[0]?.timeZone ?? undefined);
      const offset = [known, ...OFFSETS].find((millis) => write(time + millis, 'UTC') === shown) ?? known;
      return new Date(time + offset - known);
    } catch {
      // A name that no formatter knows. The trip that waits for the answer matters more.
      return date;
    }
  },
}));

const write = (time: number, zone?: string): string =>
  new Intl.DateTimeFormat('en', { timeZone: zone, day: 'numeric', hour: 'numeric', minute: 'numeric' }).format(time);
