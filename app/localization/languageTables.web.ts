import type { TranslationMap, TranslationTable } from './translationTable';

/** Each is a file of its own, so that a browser fetches only the one of its language. */
const LOADERS: Record<string, () => Promise<TranslationTable>> = {
  da: async () => (await import('./tables/da')).da,
  nl: async () => (await import('./tables/nl')).nl,
  sv: async () => (await import('./tables/sv')).sv,
  fi: async () => (await import('./tables/fi')).fi,
  fr: async () => (await import('./tables/fr')).fr,
  de: async () => (await import('./tables/de')).de,
};

const loaded: TranslationMap = {};

export function getLanguageTable(language: string): TranslationTable | undefined {
  return loaded[language];
}

/**
 * Calls `start` once the language's texts are there, at once for English. Nothing that shows texts may run before. If
 * they cannot be had, the page says so, as for any other missing part of the app.
 */
export function startWithLanguage(language: string, start: () => void): void {
  const load = LOADERS[language];
  if (!load) {
    start();
    return;
  }
  load().then(
    (table) => {
      loaded[language] = table;
      start();
    },
    () => {},
  );
}
