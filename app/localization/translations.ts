import { setLocale } from '../foundation/dates';
import { runtime } from '../platform/runtime';
import { getDateLocale } from './dateLocale';
import { en } from './tables/en';
import { enCA } from './tables/enCA';
import { enNZ } from './tables/enNZ';
import { enUS } from './tables/enUS';
import { enZA } from './tables/enZA';
import type { TextPath, TranslationMap, TranslationTable } from './translationTable';

export const FALLBACK_LOCALE = 'en';

export const SUPPORTED_LOCALES = [
  'en',
  'da',
  'nl',
  'sv',
  'fi',
  'fr',
  'de',
  'en-US',
  'en-CA',
  'en-NZ',
  'en-ZA',
] as const;

export type AppLocale = (typeof SUPPORTED_LOCALES)[number];

/** Changed in place when newer tables arrive. A locale without a table shows English. */
export const BUNDLED_TRANSLATIONS: TranslationMap = {
  en,
  'en-US': enUS,
  'en-CA': enCA,
  'en-NZ': enNZ,
  'en-ZA': enZA,
};

/** A text's place in the tables, such as "trips.list.title". */
export type TranslationKey = TextPath<typeof en>;

type PlaceholderValues = Record<string, string | number>;

const pathsByKey = new Map<string, string[]>();
let translations: TranslationMap = BUNDLED_TRANSLATIONS;
let languageTag = FALLBACK_LOCALE;
/** Where a text is looked for, in this order. */
let localeChain: string[] = [FALLBACK_LOCALE];

/** The text of a dotted key in the phone's language, or in English where that language lacks it. */
export function t(key: TranslationKey, values?: PlaceholderValues): string {
  const path = getPath(key);
  for (const locale of localeChain) {
    const text = findText(translations[locale], path);
    if (text !== undefined) {
      return values ? fillPlaceholders(text, values) : text;
    }
  }
  return '';
}

/** The phone's language tag, such as "da-DK" or a bare "en". */
export function getCurrentLocale(): string {
  return languageTag;
}

export function getCurrentLocaleWithoutCountryCode(): string {
  return getCurrentLocale().slice(0, 2);
}

/** Nothing for a tag without a country, or with a script ("zh-Hant-TW"). */
export function getCountryCodeFromCurrentLocale(): string | undefined {
  const tag = getCurrentLocale();
  return tag.length === 5 ? tag.slice(3) : undefined;
}

/** Replaces all tables. No copy is made, so later changes of the map show at once. */
export function loadTranslations(map: TranslationMap): void {
  translations = map;
}

/** Takes over the phone's language. Runs once, when this module loads; a test that replaces the language runs it again. */
export function initialize(): void {
  loadTranslations(BUNDLED_TRANSLATIONS);
  languageTag = runtime().getLanguageTag();
  const language = languageTag.split('-', 1)[0] ?? languageTag;
  setLocale(getDateLocale(languageTag));
  localeChain = [...new Set([languageTag, language, FALLBACK_LOCALE])];
}

function getPath(key: string): string[] {
  let path = pathsByKey.get(key);
  if (!path) {
    path = key.split('.');
    pathsByKey.set(key, path);
  }
  return path;
}

function findText(table: TranslationTable | undefined, path: string[]): string | undefined {
  let node: TranslationTable | string | undefined = table;
  for (const name of path) {
    if (typeof node !== 'object') {
      return undefined;
    }
    node = node[name];
  }
  return typeof node === 'string' ? node : undefined;
}

/** In one pass, so that a value which itself holds "{{name}}" or "$&" is shown as it was typed. */
function fillPlaceholders(text: string, values: PlaceholderValues): string {
  return text.replace(/\{\{(\w+)\}\}|%\{(\w+)\}/g, (_, inBraces, afterPercent) =>
    String(values[inBraces ?? afterPercent] ?? ''),
  );
}

initialize();
