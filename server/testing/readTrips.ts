import { openDatabase } from '../database';

interface StoredTrip {
  distance: number;
  tripTypeId: number;
  reviewStatus: number;
  startAt: string;
  stopAt: string | null;
  deletedAt?: string | null;
  splitFromTripId?: string | null;
  extensionVariant?: string | null;
}

/** All that the server keeps in this folder, deleted ones too, the oldest first. */
export function readTrips(dataFolder: string): StoredTrip[] {
  const database = openDatabase(dataFolder);
  const rows = database
    .prepare<[], string>("SELECT attributes FROM record WHERE type = 'trip' ORDER BY attributes ->> 'startAt'")
    .pluck()
    .all();
  database.close();
  return rows.map((attributes) => JSON.parse(attributes));
}
