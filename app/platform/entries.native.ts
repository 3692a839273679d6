import type { Entries } from './entries.types';
import { defineService } from './service';

/** A phone's app has no tabs. */
export const entries = defineService<Entries>(() => ({
  follow: () => {},
  markSaved: () => {},
  keepTexts: () => {},
  getKeptTexts: () => undefined,
  forgetKeptTexts: () => {},
}));
