import { expect, test } from 'vitest';
import { getEdgeReadings } from './odometer';

test.each([
  ['the nearest to each edge', ['01-02', '02-10', '02-27', '03-12', '04-02', '04-20'], ['02-27', '04-02']],
  ['the one that the next month begins with', ['03-01', '03-30', '04-02'], ['03-01', '04-02']],
  ['a single one in it', ['03-12'], ['03-12']],
  ['none of another month', ['01-01'], []],
  ['none of a quarter', ['01-01', '04-15'], []],
  ['no kilometres of the months around it', ['02-15', '03-15', '04-15'], ['03-15']],
  ['none', [], []],
])('a month has %s', (_, days, edges) => {
  const readings = days.map((day, index) => ({ day: `2026-${day}`, reading: index })).reverse();
  const found = getEdgeReadings(readings, { from: '2026-03-01', to: '2026-03-31' });
  expect(found.map(({ day }) => day.slice(5))).toEqual(edges);
});
