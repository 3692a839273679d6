import { da } from './tables/da';
import { de } from './tables/de';
import { fi } from './tables/fi';
import { fr } from './tables/fr';
import { nl } from './tables/nl';
import { sv } from './tables/sv';
import type { TranslationTable } from './translationTable';

// The app brings all of them; a table is read from it when its language is asked for.
const TABLES: Record<string, () => TranslationTable> = {
  da: () => da,
  nl: () => nl,
  sv: () => sv,
  fi: () => fi,
  fr: () => fr,
  de: () => de,
};

export function getLanguageTable(language: string): TranslationTable | undefined {
  return TABLES[language]?.();
}

export function startWithLanguage(_language: string, start: () => void): void {
  start();
}
