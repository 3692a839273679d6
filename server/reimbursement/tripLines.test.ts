import { expect, test } from 'vitest';
import { getStandardRates } from '../standardRates';
import { createLines, getTripLines } from './tripLines';

test('a trip across bands tells each rate exactly, and its lines add up to the rounded whole', () => {
  const rates = getStandardRates('FR', 1, '2020-05-01');
  const reimbursementLines = createLines(rates, 4_999_999, 15_000_002);
  const lines = getTripLines({ reimbursementLines }, () => rates);
  expect(lines).toEqual([
    { rate: 0.548, name: '5 CV, up to 5,000 km', from: 0, to: 5_000_000, distance: 1, amount: 1 },
    {
      rate: 0.308,
      name: '5 CV, 5,000–20,000 km',
      from: 5_000_000,
      to: 20_000_000,
      distance: 15_000_000,
      amount: 4_620_000,
    },
    { rate: 0.368, name: '5 CV, above 20,000 km', from: 20_000_000, to: null, distance: 1, amount: 0 },
  ]);
  // 0.548 + 4,620,000 + 0.368 = 4,620,000.916
  expect(lines.reduce((sum, { amount }) => sum + amount, 0)).toBe(4_620_001);
});
