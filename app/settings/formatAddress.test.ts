import { expect, it } from 'vitest';
import { formatAddressFromMultilineStr } from './formatAddress';

it.each([
  ['12 Mill Road,\nCambridge,\n', '12 Mill Road, Cambridge'],
  ['12 Mill Road, \r\n\r\n Cambridge', '12 Mill Road, Cambridge'],
  ['Boise\nBoise, Idaho', 'Boise, Idaho'],
  [null, ''],
])('writes %j on one line', (address, line) => {
  expect(formatAddressFromMultilineStr(address)).toBe(line);
});
