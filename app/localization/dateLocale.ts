const LANGUAGES_WITH_DATE_TEXTS = ['da', 'sv', 'fi', 'nn', 'nb', 'fr', 'nl', 'de', 'it', 'es', 'ru'];

/** All other languages get English numbers, as they get English texts. */
const LANGUAGES_WITH_OWN_NUMBERS = ['da', 'sv', 'de', 'nl', 'fi', 'fr'];

const ENGLISH_DATE_LOCALES: Record<string, string> = { CA: 'en-ca', AU: 'en-au', NZ: 'en-nz', US: 'en' };

/**
 * The locale in which dates are written for a language tag. It can differ from the language of the texts: a Spanish
 * phone shows English texts with Spanish dates. English without one of the known countries is written the British way.
 */
export function getDateLocale(languageTag: string): string {
  const language = getLanguage(languageTag);
  if (language === 'en') {
    return ENGLISH_DATE_LOCALES[languageTag.slice(-2)] ?? 'en-gb';
  }
  return LANGUAGES_WITH_DATE_TEXTS.includes(language) ? language : 'en';
}

export function getNumberLanguage(languageTag: string): string {
  const language = getLanguage(languageTag);
  return LANGUAGES_WITH_OWN_NUMBERS.includes(language) ? language : 'en';
}

/** Such languages write "12 €", also with the signs that English and Dutch put first. */
export function isCurrencyLast(languageTag: string): boolean {
  return ['da', 'sv', 'de', 'fi', 'fr'].includes(getLanguage(languageTag));
}

/** The language of a tag, which can have three letters: "da" of "da-DK", "fil" of "fil-PH". */
export function getLanguage(languageTag: string): string {
  return languageTag.split('-', 1)[0] ?? '';
}
