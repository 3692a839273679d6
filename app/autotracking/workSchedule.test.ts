import { expect, it } from 'vitest';
import { Time } from './time';
import { WEEKDAYS, type WeekSchedule } from './workHours';
import { isDateInsideWorkHours } from './workSchedule';

/** Such as "08:00-18:00 22:00-06:00". */
function createSchedule(shiftsByDay: Partial<Record<keyof WeekSchedule, string>>): WeekSchedule {
  const readTime = (text: string) => new Time(Number(text.slice(0, 2)), Number(text.slice(3)));
  const days = WEEKDAYS.map((day) => {
    const shifts = shiftsByDay[day]?.split(' ').map((text) => ({
      start: readTime(text.slice(0, 5)),
      end: readTime(text.slice(6)),
    }));
    return [day, { shifts }];
  });
  return Object.fromEntries(days);
}

it.each([
  [{ mon: '08:00-18:00' }, 'Mon 08:00:45', false],
  [{ mon: '08:00-18:00' }, 'Mon 08:01', true],
  [{ mon: '08:00-18:00' }, 'Mon 17:59', true],
  [{ mon: '08:00-18:00' }, 'Mon 18:00', false],
  [{ mon: '08:00-18:00' }, 'Tue 12:00', false],
  [{ mon: '22:00-06:00' }, 'Mon 21:59', false],
  [{ mon: '22:00-06:00' }, 'Mon 23:59', true],
  [{ mon: '22:00-06:00' }, 'Tue 05:59', true],
  [{ mon: '22:00-06:00' }, 'Tue 06:00', false],
  [{ sun: '22:00-06:00' }, 'Mon 05:59', true],
  [{ mon: '20:00-02:00 08:00-10:00' }, 'Tue 01:00', true],
  [{ mon: '20:00-02:00 21:00-22:00' }, 'Tue 01:00', false],
  [{}, 'Mon 12:00', false],
])('%j: %s is work: %s', (shifts, moment, isWork) => {
  const [day, time] = moment.split(' ');
  const date = new Date(`2024-03-0${day === 'Mon' ? 4 : 5}T${time}`);
  expect(isDateInsideWorkHours(date, createSchedule(shifts))).toBe(isWork);
});
