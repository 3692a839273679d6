const MOST_TIMES = 5;

/**
 * The official rate, if an amount is so much higher that its person should look again: it may be in pence, or for the ten
 * kilometres by which Swedes and Norwegians count. Of several bands, that is the highest.
 */
export function findExceededRate(amount: number, officialRates: readonly number[]): number | undefined {
  const official = Math.max(0, ...officialRates);
  // In the smallest steps that rates have: five times 0.14 is a little more than 0.7.
  const isUnusual = official > 0 && Math.round(amount * 10_000) >= Math.round(official * 10_000) * MOST_TIMES;
  return isUnusual ? official : undefined;
}

/** Those of cents at least, and else all that the rate has: some countries set it with four. */
export const countRateDecimals = (rate: number): number => Math.max(2, String(rate).split('.')[1]?.length ?? 0);
