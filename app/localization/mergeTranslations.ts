import { isAppLocale } from './translationGuards';
import type { TranslationMap, TranslationTable } from './translationTable';

/** In a downloaded table these names would reach what all objects have in common. */
const FORBIDDEN_NAMES = ['__proto__', 'constructor', 'prototype'];

/** Lays newer texts over those of `target`, in place. A text that `updates` lacks stays as it is. */
export function mergeTranslations(target: TranslationMap, updates: TranslationMap): TranslationMap {
  for (const [locale, table] of Object.entries(updates)) {
    if (isAppLocale(locale)) {
      target[locale] = mergeTable(target[locale] ?? {}, table);
    }
  }
  return target;
}

/** A text never takes the place of a group, nor a group that of a text: keys that the app looks up would be lost. */
function mergeTable(target: TranslationTable, update: TranslationTable): TranslationTable {
  for (const [name, value] of Object.entries(update)) {
    if (FORBIDDEN_NAMES.includes(name)) {
      continue;
    }
    const current = Object.hasOwn(target, name) ? target[name] : undefined;
    if (typeof value === 'string') {
      target[name] = typeof current === 'object' ? current : value;
    } else {
      target[name] = typeof current === 'string' ? current : mergeTable(current ?? {}, value);
    }
  }
  return target;
}
