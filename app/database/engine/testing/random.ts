import type { ListChanges } from '../types';

/** Gives whole numbers below `limit`, the same ones for the same seed. */
export function createRandom(seed: number): (limit: number) => number {
  let state = seed;
  return (limit) => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    return Math.floor((state / 2 ** 32) * limit);
  };
}

/** What a listener makes of the former state and the changes that it was told. */
export function replay<T>(former: readonly T[], present: readonly T[], changes: ListChanges): T[] {
  const result = former.filter((_, index) => !changes.deletions.includes(index));
  for (const index of changes.insertions) {
    result.splice(index, 0, present[index] as T);
  }
  return result;
}
