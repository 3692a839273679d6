import { expect, it } from 'vitest';
import { isAppLocale, isTranslation, isTranslationMeta } from './translationGuards';

it.each<[string, (value: unknown) => boolean, passing: unknown[], failing: unknown[]]>([
  ['isAppLocale', isAppLocale, ['en-ZA'], ['en-za', 'es', '__proto__']],
  ['isTranslation', isTranslation, [{}, { a: 'x', b: { c: 'y' } }], [[], { a: { b: 1 } }, { a: ['x'] }, 'x', null]],
  [
    'isTranslationMeta',
    isTranslationMeta,
    [{ locale: 'da', revisionHash: 'a1' }],
    [{ locale: 'es', revisionHash: 'a1' }, { locale: 'da' }],
  ],
])('%s accepts only valid values', (_, guard, passing, failing) => {
  expect(passing.map(guard)).toEqual(passing.map(() => true));
  expect(failing.map(guard)).toEqual(failing.map(() => false));
});
