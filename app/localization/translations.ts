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

/** A name in a group of a table. */
interface Place {
  group: TranslationTable;
  name: string;
}

/** Where the text of a key was found, and where the tables asked before it had nothing. */
interface Finding extends Place {
  gaps: Place[];
}

/**
 * List rows ask for texts by the hundred, so the walk along a key is made once. Its end is remembered, and not the
 * text, so that a text which is changed or added later shows at once.
 */
const findings = new Map<string, Finding>();
let translations: TranslationMap = BUNDLED_TRANSLATIONS;
let languageTag: string = FALLBACK_LOCALE;
/** Where a text is looked for, in this order. */
let localeChain: string[] = [FALLBACK_LOCALE];

/** The text of a dotted key in the phone's language, or in English where that language lacks it. */
export function t(key: TranslationKey, values?: PlaceholderValues): string {
  const text = findText(key);
  return values ? fillPlaceholders(text, values) : text;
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
  findings.clear();
}

/** Takes over the phone's language. Runs once, when this module loads; a test that replaces the language runs it again. */
export function initialize(): void {
  loadTranslations(BUNDLED_TRANSLATIONS);
  languageTag = runtime().getLanguageTag();
  const language = languageTag.split('-', 1)[0] ?? languageTag;
  setLocale(getDateLocale(languageTag));
  const candidates = new Set([languageTag, language, FALLBACK_LOCALE]);
  // Only supported locales ever get a table.
  localeChain = [...candidates].filter((locale) => (SUPPORTED_LOCALES as readonly string[]).includes(locale));
}

function findText(key: string): string {
  const finding = findings.get(key);
  if (!finding) {
    return walk(key);
  }
  for (const gap of finding.gaps) {
    if (gap.group[gap.name] !== undefined) {
      return walk(key);
    }
  }
  const text = finding.group[finding.name];
  return typeof text === 'string' ? text : walk(key);
}

function walk(key: string): string {
  const path = key.split('.');
  const gaps: Place[] = [];
  for (const locale of localeChain) {
    let place: Place = { group: translations as TranslationTable, name: locale };
    let found = translations[locale] as TranslationTable | string | undefined;
    let depth = 0;
    for (; typeof found === 'object' && depth < path.length; depth += 1) {
      place = { group: found, name: path[depth] as string };
      found = found[place.name];
    }
    if (typeof found === 'string' && depth === path.length) {
      findings.set(key, { group: place.group, name: place.name, gaps });
      return found;
    }
    if (found === undefined) {
      gaps.push(place);
    }
  }
  return '';
}

/** In one pass, so that a value which itself holds "{{name}}" or "$&" is shown as it was typed. */
function fillPlaceholders(text: string, values: PlaceholderValues): string {
  return text.replace(/\{\{(\w+)\}\}|%\{(\w+)\}/g, (_, inBraces, afterPercent) =>
    String(values[inBraces ?? afterPercent] ?? ''),
  );
}

initialize();
