import { VehicleDAO } from '../database/userDatabase';
import { subtractMinutes } from '../foundation/dates';
import { getAllTripsQuery, type Trips } from './tripQueries';
import { getMaximumDateForTripDateEdits } from './userFacts';

/** So long after the car was parked, a recording may still go on. The trip then ends with the drive. */
const MINUTES_TO_END = 10;

/** The trips that wait for a review, newest first. Without a vehicle in use, those of all vehicles. */
export function getInboxTrips(): Trips {
  const unreviewed = getAllTripsQuery('desc', { unreviewedOnly: true });
  const hasVehicle = !VehicleDAO().getAllActiveNotArchived().isEmpty();
  const waiting = hasVehicle ? onlyOfVehiclesInUse(unreviewed) : unreviewed;
  return waiting.filtered('startAt <= $0', getMaximumDateForTripDateEdits());
}

/** And the trip during which its vehicle was archived: it has not waited for its review before. */
export function onlyOfVehiclesInUse(trips: Trips): Trips {
  const conditions = ['vehicleId IN $0'];
  const values: unknown[] = [
    VehicleDAO()
      .getAllActiveNotArchived()
      .map(({ id }) => id),
  ];
  for (const { id, archivedAt } of VehicleDAO().getAll('deletedAt == null AND archivedAt != null')) {
    conditions.push(`(vehicleId == $${values.length} AND stopAt > $${values.length + 1})`);
    values.push(id, subtractMinutes(archivedAt as Date, MINUTES_TO_END));
  }
  return trips.filtered(conditions.join(' OR '), ...values);
}
