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

/** How many trips of the report were changed, added or removed since. */
export function countChanges(report: Report, current: Report): number {
  const before = new Map(report.trips.map((trip) => [trip.id, toText(trip)]));
  const isKept = ({ id }: ReportTrip) => before.has(id);
  const changed = current.trips.filter((trip) => before.get(trip.id) !== toText(trip)).length;
  return changed + before.size - current.trips.filter(isKept).length;
}

/** Amounts follow from rates and distances, and earlier versions rounded them in another way. */
const toText = ({ notice, amount, lines, ...trip }: ReportTrip) =>
  JSON.stringify([trip, lines.map(({ rate, distance }) => [rate, distance])]);
