import { addDays } from '../localTimes';

export interface OdometerReading {
  /** The day, such as "2026-05-31". */
  day: string;
  /** In thousandths of the vehicle's unit. */
  reading: number;
}

/**
 * What an odometer showed at both edges of a period: the latest reading by then, so that the end of one period is the
 * start of the next. One taken on the first morning after the period counts as its end. Nothing without a reading, and one
 * where there is no other.
 */
export function getEdgeReadings(
  readings: readonly OdometerReading[],
  { from, to }: { from: string; to: string },
): OdometerReading[] {
  const inOrder = readings.toSorted((a, b) => a.day.localeCompare(b.day) || a.reading - b.reading);
  const nextDay = addDays(to, 1);
  const first = inOrder.findLast(({ day }) => day <= from) ?? inOrder.find(({ day }) => day <= nextDay);
  const last = inOrder.findLast(({ day }) => day <= nextDay);
  return first && last ? [...new Set([first, last])] : [];
}
