import { expect } from 'vitest';
import { getMedian } from './median';

/** Prints a measured figure beside its limit, and fails when it is over it. */
export function reportFigure(name: string, value: number, limit: number, unit = ''): void {
  const text = `${value.toFixed(2)}${unit}`.padStart(12);
  process.stdout.write(`${value <= limit ? 'ok  ' : 'OVER'} ${text}  (at most ${limit}${unit})  ${name}\n`);
  expect.soft(value, name).toBeLessThanOrEqual(limit);
}

/** Prints a time that depends on the machine and on what else it does, so that it can have no limit. */
export function note(name: string, millis: number): void {
  process.stdout.write(`     ${millis.toFixed(3).padStart(9)} ms${' '.repeat(18)}${name}\n`);
}

/** The median time of `runs` calls, in milliseconds. */
export function medianMillis(runs: number, work: (run: number) => void): number {
  const times = Array.from({ length: runs }, (_, run) => {
    const start = performance.now();
    work(run);
    return performance.now() - start;
  });
  return getMedian(times);
}

/**
 * For the first sync, against parsing the same answer and inserting the same rows. It also reads the answer in steps,
 * converts each value, looks whether it has the record already, and commits a few at a time, so that the screen stays
 * quick: that makes it 2 to 3.5 times as long.
 */
export const FIRST_SYNC_LIMIT = 4;
