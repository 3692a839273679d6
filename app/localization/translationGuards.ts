import { hasFields, isObject, isOneOf, isText } from '../foundation/typeGuards';
import { type AppLocale, SUPPORTED_LOCALES } from './translations';
import type { TranslationTable } from './translationTable';

export function isAppLocale(value: unknown): value is AppLocale {
  return isOneOf(SUPPORTED_LOCALES)(value);
}

export function isTranslation(value: unknown): value is TranslationTable {
  return (
    isObject(value) &&
    !Array.isArray(value) &&
    Object.values(value).every((member) => isText(member) || isTranslation(member))
  );
}

export const isTranslationMeta = hasFields({ locale: isAppLocale, revisionHash: isText });
