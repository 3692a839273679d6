import { expect, test } from 'vitest';
import { getNetwork } from './networks';

test.each([
  ['2001:db8::1', '2001:db8:0:0:ffff:ffff:ffff:ffff', true],
  ['2001:DB8:0:7::1', '2001:db8::7:0:0:0:2', true],
  ['2001:db8:0:7::1', '2001:db8:0:ff07::1', true],
  ['2001:db8:0:7::1', '2001:db8:1:7::1', false],
  ['::ffff:198.51.100.1', '198.51.100.1', true],
  ['::ffff:198.51.100.1', '::ffff:198.51.100.2', false],
  ['198.51.100.1', '198.51.100.2', false],
])('decides whether %s and %s are in the same network: %s', (first, second, isOne) => {
  expect(getNetwork(first) === getNetwork(second)).toBe(isOne);
});
