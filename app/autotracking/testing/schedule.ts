import { Time } from '../../domain/workHours/time';
import { WEEKDAYS, type Weekday, type WeekSchedule, type WorkHourShift } from '../../domain/workHours/workHours';

export function readTime(text: string): Time {
  return new Time(Number(text.slice(0, 2)), Number(text.slice(3)));
}

/** Reads shifts from a text such as "08:00-18:00 22:00-06:00". */
export function readShifts(text: string): WorkHourShift[] {
  return (text.match(/\S+/g) ?? []).map((shift) => ({
    start: readTime(shift.slice(0, 5)),
    end: readTime(shift.slice(6)),
  }));
}

export function writeShifts(shifts: readonly WorkHourShift[] = []): string {
  return shifts.map(({ start, end }) => `${start.to24hString()}-${end.to24hString()}`).join(' ');
}

export function createSchedule(shiftsByDay: Partial<Record<Weekday, string>>): WeekSchedule {
  const days = WEEKDAYS.map((day) => {
    const shifts = shiftsByDay[day];
    return [day, shifts === undefined ? {} : { shifts: readShifts(shifts) }];
  });
  return Object.fromEntries(days);
}
