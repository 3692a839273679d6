import { setLocale } from '../foundation/dates';
import { runtime } from '../platform/runtime';
import { getDateLocale } from './dateLocale';
import { getAppLanguage, getLanguage, LANGUAGES } from './languages';
import { getLanguageTable } from './languageTables';
import { isSingularIn } from './plurals';
import { en } from './tables/en';
import { enCA } from './tables/enCA';
import { enNZ } from './tables/enNZ';
import { enUS } from './tables/enUS';
import { enZA } from './tables/enZA';
import type { TextPath, TranslationMap, TranslationTable } from './translationTable';

export const FALLBACK_LOCALE = 'en';

export const SUPPORTED_LOCALES = [...LANGUAGES, 'en-US', 'en-CA', 'en-NZ', 'en-ZA'] as const;

export type AppLocale = (typeof SUPPORTED_LOCALES)[number];

/** Changed in place when newer tables arrive. Beside English it holds only the phone's own language. */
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

/** The texts found since the tables were loaded: list rows ask for the same ones by the hundred. */
const foundTexts = new Map<string, string>();
let translations: TranslationMap = BUNDLED_TRANSLATIONS;
let languageTag: string = FALLBACK_LOCALE;
/** Where a text is looked for, in this order. */
let localeChain: string[] = [FALLBACK_LOCALE];

/** The text of a dotted key in the phone's language, or in English where that language lacks it. */
export function t(key: TranslationKey, values?: PlaceholderValues): string {
  let text = foundTexts.get(key);
  if (text === undefined) {
    text = findText(key);
    foundTexts.set(key, text);
  }
  return values ? fillPlaceholders(text, values) : text;
}

/** The phone's language tag, such as "da-DK" or a bare "en". */
export function getCurrentLocale(): string {
  return languageTag;
}

/** The language in which texts are shown: English until the phone's own has a table. */
export function getLocaleOfTexts(): string {
  return localeChain.find((locale) => translations[locale]) ?? FALLBACK_LOCALE;
}

/** Whether a count takes the singular in the language of the texts. Not every phone can tell (`Intl.PluralRules`). */
export function isSingular(count: number): boolean {
  return isSingularIn(getLanguage(getLocaleOfTexts()), count);
}

export function getCurrentLocaleWithoutCountryCode(): string {
  return getLanguage(getCurrentLocale());
}

/** Nothing for a tag without a country, or with a script ("zh-Hant-TW"). */
export function getCountryCodeFromCurrentLocale(): string | undefined {
  const tag = getCurrentLocale();
  return tag.length === 5 ? tag.slice(3) : undefined;
}

/** Where most people live who speak the language. Nothing on phones whose JavaScript can't tell; they name a country. */
export function getLikelyCountryCode(): string | undefined {
  const { Locale }: Partial<typeof Intl> = Intl;
  return Locale && new Locale(getCurrentLocale()).maximize().region;
}

/** Replaces all tables. Also to be called when texts of the loaded map were changed in place. */
export function loadTranslations(map: TranslationMap): void {
  translations = map;
  foundTexts.clear();
}

/**
 * Language, script and country. Android adds what else people prefer, as in "en-US-u-fw-mon", and some browsers report
 * "en-US@posix", of which no formatter can be made.
 */
const PLAIN_TAG = /^[a-z]{2,3}(-[a-z]{4})?(-([a-z]{2}|\d{3})\b)?/i;

/** Takes over the phone's language. Runs once, when this module loads; a test that replaces the language runs it again. */
export function initialize(): void {
  languageTag = PLAIN_TAG.exec(runtime().getLanguageTag())?.[0] ?? FALLBACK_LOCALE;
  const language = getLanguage(languageTag);
  const table = getLanguageTable(getAppLanguage(languageTag));
  if (table) {
    BUNDLED_TRANSLATIONS[language] = table;
  }
  loadTranslations(BUNDLED_TRANSLATIONS);
  setLocale(getDateLocale(languageTag));
  localeChain = [...new Set([languageTag, language, FALLBACK_LOCALE])];
}

function findText(key: string): string {
  const path = key.split('.');
  for (const locale of localeChain) {
    let found: TranslationTable | string | undefined = translations[locale];
    for (const name of path) {
      found = typeof found === 'object' ? found[name] : undefined;
    }
    if (typeof found === 'string') {
      return found;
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
