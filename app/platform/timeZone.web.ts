import { defineService } from './service';
import type { TimeZone } from './timeZone.types';

/** Browsers follow the phone by themselves. */
export const timeZone = defineService<TimeZone>(() => ({ toPhoneTime: (date) => date }));
