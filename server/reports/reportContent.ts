import { createHash } from 'node:crypto';
import { deflateSync, inflateSync } from 'node:zlib';
import type { ServerDatabase } from '../database';
import type { Report, ReportTrip } from './report';

/** How a report lies in the database. */
export function packReport(report: Report): Uint8Array {
  return deflateSync(JSON.stringify(report), { level: 1 });
}

export function openReport(database: ServerDatabase, userId: string, id: string): Report | undefined {
  const content = database
    .prepare<[string, string], Buffer>('SELECT content FROM report WHERE id = ? AND user_id = ?')
    .pluck()
    .get(id, userId);
  return content && JSON.parse(inflateSync(content).toString());
}

/** Another one as soon as anything differs. */
export const getMark = (report: Report): string =>
  createHash('sha256').update(JSON.stringify(report)).digest('base64url');

/**
 * How many trips of the report were changed, added or removed since. `getAncestorIds` gives a trip, the one that it was
 * split from, and so on: the parts of a trip are one change.
 */
export function countChanges(
  report: Pick<Report, 'trips'>,
  current: Pick<Report, 'trips'>,
  getAncestorIds: (id: string) => readonly string[],
): number {
  const before = new Map(report.trips.map((trip) => [trip.id, toText(trip)]));
  const changed = current.trips
    .filter((trip) => before.get(trip.id) !== toText(trip))
    .map(({ id }) => getAncestorIds(id).find((ancestorId) => before.has(ancestorId)) ?? id);
  const kept = new Set(current.trips.map(({ id }) => id));
  const removed = [...before.keys()].filter((id) => !kept.has(id));
  return new Set([...changed, ...removed]).size;
}

/**
 * Amounts follow from rates and distances, and earlier versions rounded them in another way. These knew no offsets, no
 * estimates and no change of a currency. What else they didn't know counts only where it isn't empty.
 */
const toText = ({ notice, amount, lines, offsets, isEstimate, currency, ...trip }: ReportTrip) =>
  JSON.stringify([trip, lines.map(({ rate, distance }) => [rate, distance])], (_, value) => value || undefined);
