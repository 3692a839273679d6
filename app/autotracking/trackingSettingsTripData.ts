import { TripTypeId } from '../domain/tripCodes';
import { getUser } from '../domain/user';
import { getWorkHourConfig } from './workHours';
import { isDateInsideWorkHours } from './workSchedule';

/** The type of a trip at the date, for those who sort their trips by their work hours. */
export function getTripTypeOnDateFromWorkhours(date: Date): number {
  const user = getUser();
  if (!user?.workHourSettings) {
    return TripTypeId.PRIVATE;
  }
  const { weekSchedule, tripTypeInsideHours, tripTypeOutsideHours } = getWorkHourConfig(user);
  return isDateInsideWorkHours(date, weekSchedule) ? tripTypeInsideHours : tripTypeOutsideHours;
}
