import { expect, test } from 'vitest';
import { getStandardRates } from './standardRates';
import { createLines, getTripLines } from './tripLines';

test('pays each part of a trip at the exact rate of its band, rounded to the cent', () => {
  const rates = getStandardRates('IE', 1, '2022-10-01');
  const reimbursementLines = createLines(rates, 5_499_900, 19_500_250);
  const lines = getTripLines({ reimbursementLines }, () => ({ rates }));
  expect(lines).toEqual([
    { rate: 0.7918, cars: { name: '1201–1500 cc' }, distance: 100, amount: 80 },
    { rate: 0.3179, cars: { name: '1201–1500 cc' }, distance: 19_500_000, amount: 6_199_050 },
    { rate: 0.2385, cars: { name: '1201–1500 cc' }, distance: 150, amount: 40 },
  ]);
});

test('shows the first day of a rate that wasn’t renewed', () => {
  const rates = getStandardRates('AU', 1, '2025-08-01');
  const reimbursementLines = createLines(rates, 4_990_000, 20_000);
  expect(getTripLines({ reimbursementLines }, () => ({ rates }))).toEqual([
    { rate: 0.88, since: '2024-07-01', distance: 10_000, amount: 8800 },
    { rate: 0, distance: 10_000, amount: 0 },
  ]);
});
