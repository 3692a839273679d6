import { expect, test } from 'vitest';
import { findExceededRate } from './rateAmounts';

test.each([
  ['an amount for ten kilometres', 25, [2.5], 2.5],
  ['a plausible high amount', 9, [2.5], undefined],
  ['exactly five times the rate', 0.7, [0.14], 0.14],
  ['the rate of the highest band', 2.5, [0.55, 0.25], undefined],
  ['any amount without an official rate', 300, [], undefined],
  ["any amount in a band that isn't paid", 300, [0], undefined],
])('checks whether %s is too high: %d, with the official rates %j', (_, amount, official, exceeded) => {
  expect(findExceededRate(amount, official)).toBe(exceeded);
});
