/** The item with the least value; of equal ones the first. */
export function findLeast<T>(items: readonly T[], getValue: (item: T) => number): T | undefined {
  let found: T | undefined;
  let least = Number.POSITIVE_INFINITY;
  for (const item of items) {
    const value = getValue(item);
    if (value < least) {
      least = value;
      found = item;
    }
  }
  return found;
}
