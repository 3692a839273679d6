import { expect, test } from 'vitest';
import { listPeriods } from './periods';

test.each([
  ['month', undefined, '2024-03-31', ['2024-03-01 2024-03-31', '2024-02-01 2024-02-29']],
  ['quarter', undefined, '2024-02-10', ['2024-01-01 2024-03-31', '2023-10-01 2023-12-31']],
  ['year', undefined, '2024-12-31', ['2024-01-01 2024-12-31', '2023-01-01 2023-12-31']],
  ['week', '2026-12-25', '2024-05-09', ['2024-05-03 2024-05-09', '2024-04-26 2024-05-02']],
  ['two_weeks', '2024-05-06', '2024-05-05', ['2024-04-22 2024-05-05', '2024-04-08 2024-04-21']],
] as const)('periods of a %s that begin on %s, seen from %s', (periodUnit, periodStart, day, periods) => {
  expect(listPeriods(day, { periodUnit, periodStart }, 2).map(({ from, to }) => `${from} ${to}`)).toEqual(periods);
});
