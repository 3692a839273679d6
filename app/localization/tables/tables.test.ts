import { describe, expect, it } from 'vitest';
import { BUNDLED_TRANSLATIONS } from '../translations';
import type { TranslationTable } from '../translationTable';

const PLACEHOLDER = /\{\{\w+\}\}|%\{\w+\}/g;

function listTexts(table: TranslationTable, prefix = ''): [key: string, text: string][] {
  return Object.entries(table).flatMap(([name, value]) =>
    typeof value === 'string' ? [[prefix + name, value]] : listTexts(value, `${prefix}${name}.`),
  );
}

const getPlaceholders = (text: string) => (text.match(PLACEHOLDER) ?? []).sort().join();
const getEdges = (text: string) => JSON.stringify([/^\s*/.exec(text), /\s*$/.exec(text)]);

const english = new Map(listTexts(BUNDLED_TRANSLATIONS.en ?? {}));

it.each(Object.entries(BUNDLED_TRANSLATIONS))('the texts of %s fit where the English ones stand', (_, table) => {
  const misfits = listTexts(table).filter(([key, text]) => {
    const original = english.get(key);
    return (
      original === undefined ||
      text.trim() === '' ||
      /[{}]/.test(text.replace(PLACEHOLDER, '')) ||
      getPlaceholders(text) !== getPlaceholders(original) ||
      getEdges(text) !== getEdges(original)
    );
  });
  expect(misfits).toEqual([]);
});

describe('the English table', () => {
  it('has blanks at the edge of exactly those texts that are joined without one', () => {
    const keys = [...english].filter(([, text]) => text !== text.trim()).map(([key]) => key);
    expect(keys.sort()).toEqual([
      'login.return_to_',
      'tracking_health.configuration.bluetooth_disabled.instruction',
      'trips.no_trips.subtext',
      'user_onboarding_steps.status_completed',
      'user_onboarding_steps.status_nearly_completed',
      'user_onboarding_steps.status_ongoing',
    ]);
  });

  it.each([
    'login.one_time_sign_in.code_invalid_errror',
    'user_onboarding_steps.succcess_title',
    'auto-tracking.turned_off_insufficient_permissions_title',
    'settings.logoutWarning.title',
    'server_errors.503',
  ])('keeps the odd name %s, which downloaded tables use', (key) => {
    expect(english.has(key)).toBe(true);
  });
});
