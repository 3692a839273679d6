import { type TranslationKey, t } from '../localization/translations';

/** Looks up the value in a table of translation keys, and returns the text. Returns undefined for an unknown value. */
export function pickText(
  keys: Readonly<Partial<Record<string | number, TranslationKey>>>,
  value: string | number | undefined,
  placeholders?: Parameters<typeof t>[1],
): string | undefined {
  const key = value !== undefined && Object.hasOwn(keys, value) ? keys[value] : undefined;
  return key && t(key, placeholders);
}
