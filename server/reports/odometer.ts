import { addDays } from '../localTimes';

export interface OdometerReading {
  /** The day, such as "2026-05-31". */
  day: string;
  /** In thousandths of the vehicle's unit. */
  reading: number;
}

/**
 * What an odometer showed at both edges of a period: the nearest reading, so that the end of one period is the start of the
 * next. One where both edges have the same, which has to lie in the period.
 */
export function getEdgeReadings(
  readings: readonly OdometerReading[],
  { from, to }: { from: string; to: string },
): OdometerReading[] {
  const find = (edge: string) => {
    const getGap = ({ day }: OdometerReading) => Math.abs(Date.parse(day) - Date.parse(edge));
    return readings.toSorted((a, b) => getGap(a) - getGap(b) || a.reading - b.reading)[0];
  };
  const first = find(from);
  const last = find(addDays(to, 1));
  if (!first || !last) {
    return [];
  }
  return first === last ? [first].filter(({ day }) => day >= from && day <= to) : [first, last];
}
