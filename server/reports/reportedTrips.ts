import type { ServerDatabase } from '../database';
import type { Report, ReportChoices } from './report';
import { readStoredReport } from './reportContent';
import { listRegularReports } from './storedReports';

/** A trip, with the report that it belongs to in the log. */
export interface TripReport {
  id: string;
  /** The trip itself, the one that it was split from, and so on. */
  ancestorIds: readonly string[];
  /** The latest report that contains the trip. */
  reportId: string | null;
}

/**
 * Returns the ids of those `trips` that are already in a report. Summaries of a year don't count. If the new report
 * corrects another one, the trips of the corrected report don't count as reported, even if further reports have them.
 * All `trips` are from the period of the new report.
 */
export function findReportedTrips(
  database: ServerDatabase,
  userId: string,
  { from, to, correctedId }: ReportChoices,
  trips: readonly { id: string; attributes: { latestReportId?: unknown } }[],
): Set<string> {
  const tripsInOtherReports = trips
    .map(({ id, attributes }) => ({ id, reportId: attributes.latestReportId }))
    .filter(({ reportId }) => reportId && reportId !== correctedId);
  const ids = new Set(tripsInOtherReports.map(({ id }) => id));
  const reports = listRegularReports(database, userId).filter(({ id }) => id !== correctedId);
  const reportIds = new Set<unknown>(reports.map(({ id }) => id));
  if (
    tripsInOtherReports.length === 0 ||
    (!correctedId && tripsInOtherReports.every(({ reportId }) => reportIds.has(reportId)))
  ) {
    return ids;
  }
  // The log only has the latest report of each trip, so read the earlier reports too.
  const isInCorrectedReport = isInReport(correctedId ? readStoredReport(database, userId, correctedId) : undefined);
  const reportChecks = reports
    .filter((report) => report.from <= to && report.to >= from)
    .map(({ id }) => isInReport(readStoredReport(database, userId, id)));
  const reportedTrips = listTripReports(database, userId).filter(
    (trip) =>
      ids.has(trip.id) &&
      !isInCorrectedReport(trip) &&
      (reportIds.has(trip.reportId) || reportChecks.some((isInside) => isInside(trip))),
  );
  return new Set(reportedTrips.map(({ id }) => id));
}

export function listTripReports(database: ServerDatabase, userId: string): TripReport[] {
  const trips = database
    .prepare<[string], { id: string; partIds: string | null; reportId: string | null }>(
      `SELECT id, json_extract(attributes, '$.partIds') AS partIds,
         json_extract(attributes, '$.latestReportId') AS reportId
       FROM record WHERE user_id = ? AND type = 'trip'`,
    )
    .all(userId);
  // A trip that was deleted long ago still lists its parts, but not the trip that it was itself split from.
  const originIds = new Map(
    trips.flatMap(({ id, partIds }) => (JSON.parse(partIds ?? '[]') as string[]).map((partId) => [partId, id])),
  );
  return trips.map(({ id, reportId }) => {
    const ancestorIds = [id];
    for (let origin = originIds.get(id); origin; origin = originIds.get(origin)) {
      ancestorIds.push(origin);
    }
    return { id, ancestorIds, reportId };
  });
}

/**
 * Private trips that the report doesn't list don't count as reported. If the user later marks one as a business trip,
 * the next report can include it.
 */
export function isInReport(report: Report | undefined): (trip: TripReport) => boolean {
  const ids = new Set(report?.trips.filter(({ details }) => details).map(({ id }) => id));
  return ({ ancestorIds }) => ancestorIds.some((id) => ids.has(id));
}
