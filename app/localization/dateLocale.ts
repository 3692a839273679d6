import { getLanguage, LANGUAGES } from './languages';

/** Beside those of the texts. */
const LANGUAGES_WITH_DATE_TEXTS: readonly string[] = [...LANGUAGES, 'nn', 'nb', 'it', 'es', 'ru'];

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
