import { expect, it } from 'vitest';
import { mergeTranslations } from './mergeTranslations';

it.each([
  [
    'replaces a text, and keeps those that the update lacks',
    '{"tabs":{"inbox":"New"}}',
    { tabs: { inbox: 'New', report: 'Report' } },
  ],
  ['ignores a text where the table has a group', '{"tabs":"New"}', { tabs: { inbox: 'Inbox', report: 'Report' } }],
  [
    'ignores a group where the table has a text',
    '{"tabs":{"inbox":{"a":"b"}}}',
    { tabs: { inbox: 'Inbox', report: 'Report' } },
  ],
  [
    'adds a group, but nothing that would change the prototype of objects',
    '{"menu":{"a":"b","__proto__":{"hacked":"yes"}},"__proto__":{"hacked":"yes"},"constructor":{"prototype":{"hacked":"yes"}}}',
    { tabs: { inbox: 'Inbox', report: 'Report' }, menu: { a: 'b' } },
  ],
])('%s', (_, update, expected) => {
  const target = { en: { tabs: { inbox: 'Inbox', report: 'Report' } } };
  mergeTranslations(target, { en: JSON.parse(update), ...JSON.parse('{"__proto__":{"hacked":"yes"},"xx":{"a":"b"}}') });
  expect(target).toEqual({ en: expected });
  expect('hacked' in {}).toBe(false);
});
