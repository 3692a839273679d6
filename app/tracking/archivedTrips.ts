import type { UserRecord } from '../database/schemas/user';
import { ChangeDAO, TripDAO, writeTogether } from '../database/userDatabase';
import { getTripChangesToBeDeleted } from '../sync/changeLog';

/** Trips from before the person's archive date are kept by the server alone. */
export async function deleteArchivedTripsIfNecessary({
  tripsArchivedBefore,
}: Pick<UserRecord, 'tripsArchivedBefore'>): Promise<void> {
  if (tripsArchivedBefore && !TripDAO().getAllActive().filtered('startAt < $0', tripsArchivedBefore).isEmpty()) {
    deleteArchivedTripsBeforeDate(tripsArchivedBefore);
  }
}

/** Those that were deleted before go as well. The server hears of none of it. */
export function deleteArchivedTripsBeforeDate(date: Date): void {
  const trips = TripDAO().getAll('startAt < $0', date);
  const changes = getTripChangesToBeDeleted(trips.map(({ id }) => id));
  writeTogether(() => {
    TripDAO().deleteAllHard([...trips]);
    ChangeDAO().deleteAllHard(changes);
  });
}
