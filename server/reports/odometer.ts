import { addDays } from '../localTimes';

export interface OdometerReading {
  /** The day, such as "2026-05-31". */
  day: string;
  /** In thousandths of the vehicle's unit. */
  reading: number;
}

/** At the start and the end of a period. */
type EdgeReadings = readonly [start?: OdometerReading, end?: OdometerReading];

/** So far outside a period, in days, a reading may still stand for its edge. Who reads monthly always has one as near. */
const MAX_DAYS_OUTSIDE = 16;

/**
 * What an odometer showed at both edges of a period: the nearest reading, so that the end of one period is the start of the
 * next. One where both edges have the same, which has to lie in the period.
 */
export function getEdgeReadings(
  readings: readonly OdometerReading[],
  { from, to }: { from: string; to: string },
): OdometerReading[] {
  // Of a week, two days are much.
  const days = Math.min(MAX_DAYS_OUTSIDE, Math.floor((Date.parse(to) - Date.parse(from)) / 86_400_000 / 4));
  const near = readings.filter(({ day }) => day >= addDays(from, -days) && day <= addDays(to, 1 + days));
  const find = (edge: string) => {
    const getGap = ({ day }: OdometerReading) => Math.abs(Date.parse(day) - Date.parse(edge));
    // Of the readings of one day, the last stands for an edge after it, and the first for one before.
    const compare = (a: OdometerReading, b: OdometerReading) =>
      (a.day === b.day && a.day < edge ? -1 : 1) * (a.reading - b.reading);
    return near.toSorted((a, b) => getGap(a) - getGap(b) || compare(a, b))[0];
  };
  const first = find(from);
  const last = find(addDays(to, 1));
  if (!first || !last) {
    return [];
  }
  return first === last ? [first].filter(({ day }) => day >= from && day <= to) : [first, last];
}

/** A single one belongs to the edge that it is nearer to. */
export function placeAtEdges(
  [first, last]: readonly OdometerReading[],
  { from, to }: { from: string; to: string },
): EdgeReadings {
  const isAtEnd =
    first && !last && Date.parse(addDays(to, 1)) - Date.parse(first.day) < Date.parse(first.day) - Date.parse(from);
  return isAtEnd ? [undefined, first] : [first, last];
}
