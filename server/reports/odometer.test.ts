import { expect, test } from 'vitest';
import { getEdgeReadings } from './odometer';

test.each([
  ['the latest by each edge', ['02-10', '02-25', '03-12', '03-30', '04-20'], ['02-25', '03-30']],
  ['the first mornings', ['02-25', '03-01', '03-30', '04-01'], ['03-01', '04-01']],
  ['the first in the period where there is none before', ['03-12', '03-30'], ['03-12', '03-30']],
  ['a single one', ['02-10', '04-20'], ['02-10']],
  ['none', ['04-20'], []],
])('a month has %s', (_, days, edges) => {
  const readings = days.map((day, index) => ({ day: `2026-${day}`, reading: index })).reverse();
  const found = getEdgeReadings(readings, { from: '2026-03-01', to: '2026-03-31' });
  expect(found.map(({ day }) => day.slice(5))).toEqual(edges);
});
