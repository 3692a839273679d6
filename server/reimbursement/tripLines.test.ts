import { expect, test } from 'vitest';
import { getStandardRates } from '../standardRates';
import { createLines, getTripLines } from './tripLines';

test('a trip across bands tells each rate exactly, and pays each part to the cent', () => {
  const rates = getStandardRates('IE', 1, '2024-05-01');
  const reimbursementLines = createLines(rates, 5_499_900, 19_500_250);
  const lines = getTripLines({ reimbursementLines }, () => rates);
  expect(lines).toEqual([
    {
      rate: 0.7918,
      name: '1201–1500 cc, 1,500–5,500 km',
      from: 1_500_000,
      to: 5_500_000,
      distance: 100,
      amount: 80,
    },
    {
      rate: 0.3179,
      name: '1201–1500 cc, 5,500–25,000 km',
      from: 5_500_000,
      to: 25_000_000,
      distance: 19_500_000,
      amount: 6_199_050,
    },
    { rate: 0.2385, name: '1201–1500 cc, above 25,000 km', from: 25_000_000, to: null, distance: 150, amount: 40 },
  ]);
});
