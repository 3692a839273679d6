interface LanguageFacts {
  /** Writes "12 €", also with the signs that English and Dutch put first. */
  isCurrencyLast: boolean;
}

/**
 * The languages that have texts and numbers of their own; all others get English ones. A new one begins as a row here:
 * the compiler then names each table that has to know it.
 */
const languages = {
  en: { isCurrencyLast: false },
  da: { isCurrencyLast: true },
  nl: { isCurrencyLast: false },
  sv: { isCurrencyLast: true },
  fi: { isCurrencyLast: true },
  fr: { isCurrencyLast: true },
  de: { isCurrencyLast: true },
} satisfies Record<string, LanguageFacts>;

export type Language = keyof typeof languages;

/** English is part of every start; the texts of the others lie apart. */
export type TranslatedLanguage = Exclude<Language, 'en'>;

export const LANGUAGES = Object.keys(languages) as Language[];

/** The app's language for the tag of a phone, an account or a browser. */
export function getAppLanguage(languageTag: string): Language {
  const language = getLanguage(languageTag);
  return LANGUAGES.find((known) => known === language) ?? 'en';
}

export const isCurrencyLast = (languageTag: string): boolean => languages[getAppLanguage(languageTag)].isCurrencyLast;

/** The language of a tag, which can have three letters: "da" of "da-DK", "fil" of "fil-PH". */
export function getLanguage(languageTag: string): string {
  return languageTag.split('-', 1)[0] ?? '';
}
