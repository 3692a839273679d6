import { TripTypeId } from '../../app/database/tripCodes';
import type { ServerDatabase } from '../database';
import { addDays } from '../localTimes';
import { getDistance } from '../map/geography';
import type { Report } from './report';

/** In metres: so near each other, two phones in one car begin and end a drive. */
const MAX_GAP = 500;
/** Nobody drives with more phones at once. A log that says so would else take minutes, in which others wait. */
const MAX_UNDERWAY = 20;

interface Drive {
  id: string;
  start: number;
  stop: number;
  from: { lat: number; lon: number };
  to: { lat: number; lon: number };
}

/**
 * The trips of a report that mostly took place during another one, between the same places, as two phones in one car log
 * them. The other one may belong to no report, or to another one. Of two in this one, it is the later.
 */
export function findDoubledTrips(database: ServerDatabase, userId: string, report: Report): ReadonlySet<string> {
  const reportedIds = new Set(report.trips.map(({ id }) => id));
  const doubledIds = new Set<string>();
  let underway: Drive[] = [];
  for (const drive of listDrives(database, userId, report)) {
    underway = underway.filter(({ stop }) => stop > drive.start).slice(-MAX_UNDERWAY);
    for (const earlier of underway) {
      const shared = Math.min(earlier.stop, drive.stop) - drive.start;
      const doubled = [drive, earlier].find(
        ({ id, start, stop }) => shared > (stop - start) / 2 && reportedIds.has(id),
      );
      if (doubled && isNear(earlier.from, drive.from) && isNear(earlier.to, drive.to)) {
        doubledIds.add(doubled.id);
      }
    }
    underway.push(drive);
  }
  return doubledIds;
}

const isNear = (a: Drive['from'], b: Drive['from']): boolean => getDistance(a, b) <= MAX_GAP;

/** In the order of their starts, with a day around the period. Personal ones are paid by nobody. */
function listDrives(database: ServerDatabase, userId: string, { from, to }: Report): Drive[] {
  const rows = database
    .prepare<unknown[], [string, string, string, number, number, number, number]>(
      `SELECT id, json_extract(attributes, '$.startAt') AS start, json_extract(attributes, '$.stopAt') AS stop,
         json_extract(attributes, '$.startLat') AS startLat, json_extract(attributes, '$.startLon') AS startLon,
         json_extract(attributes, '$.stopLat') AS stopLat, json_extract(attributes, '$.stopLon') AS stopLon
       FROM record
       WHERE type = 'trip' AND user_id = ? AND json_extract(attributes, '$.deletedAt') IS NULL
         AND start >= ? AND start < ? AND stop > start AND startLat + startLon + stopLat + stopLon IS NOT NULL
         AND json_extract(attributes, '$.tripTypeId') IS NOT ${TripTypeId.PRIVATE}
       ORDER BY start, id`,
    )
    .raw()
    .all(userId, addDays(from, -1), addDays(to, 2));
  return rows.map(([id, start, stop, startLat, startLon, stopLat, stopLon]) => ({
    id,
    start: Date.parse(start),
    stop: Date.parse(stop),
    from: { lat: startLat, lon: startLon },
    to: { lat: stopLat, lon: stopLon },
  }));
}
