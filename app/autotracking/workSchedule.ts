import { getIsoWeekday } from '../foundation/dates';
import type { Time } from './time';
import { getWorkHourConfig, WEEKDAYS, type WeekSchedule, type WorkHourShift } from './workHours';

/** Whether a shift is under way at the date, on the phone's clock. At the very start and end of one nobody works. */
export function isDateInsideWorkHours(date: Date, schedule: WeekSchedule = getWorkHourConfig().weekSchedule): boolean {
  const minutes = date.getHours() * 60 + date.getMinutes();
  const day = getIsoWeekday(date) - 1;
  const getShifts = (index: number) => schedule[WEEKDAYS[index] ?? 'mon'].shifts ?? [];
  const isRunning = (shift: WorkHourShift) =>
    getMinutes(shift.start) < minutes && (getMinutes(shift.end) > minutes || isNightShift(shift));
  if (getShifts(day).some(isRunning)) {
    return true;
  }
  // Of the day before, only the shift that began last can still go on.
  const [latest] = [...getShifts((day + 6) % 7)].sort((a, b) => getMinutes(b.start) - getMinutes(a.start));
  return latest !== undefined && isNightShift(latest) && getMinutes(latest.end) > minutes;
}

function isNightShift({ start, end }: WorkHourShift): boolean {
  return getMinutes(end) < getMinutes(start);
}

function getMinutes({ date }: Time): number {
  return date.getUTCHours() * 60 + date.getUTCMinutes();
}
