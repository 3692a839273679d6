import { TripTypeId } from '../../database/tripCodes';
import { getUser } from '../../database/user';
import { UserDAO } from '../../database/userDatabase';
import { now } from '../../foundation/clock';
import { logError } from '../../foundation/log';
import { Time } from './time';

export const WEEKDAYS = ['mon', 'tue', 'wed', 'thu', 'fri', 'sat', 'sun'] as const;
export type Weekday = (typeof WEEKDAYS)[number];

export interface WorkHourShift {
  start: Time;
  /** Not after `start` for a night shift, which ends on the next day. */
  end: Time;
}

/** A day without shifts is no working day. */
export type WeekSchedule = Record<Weekday, { shifts?: WorkHourShift[] }>;

/** The document that `User.workHourSettings` holds as JSON. */
export interface WorkHourConfig {
  sameHoursEveryDay: boolean;
  weekSchedule: WeekSchedule;
  enableAutoTrackingOutsideHours: boolean;
  tripTypeInsideHours: number;
  tripTypeOutsideHours: number;
  hours: number[][];
  enabledDays: boolean[];
  /** When each of the other fields was last chosen, in milliseconds. The server merges by it what several phones chose. */
  changedAt?: Record<string, number>;
}

/** Fields of the former document, which older versions of the app still look for. */
export const LEGACY_WORK_HOURS_FILL_IN = {
  hours: WEEKDAYS.map(() => [8, 18]),
  enabledDays: [true, true, true, true, true, false, false],
};

export function getDefaultShift(): WorkHourShift {
  return { start: new Time(8, 0), end: new Time(18, 0) };
}

/** A copy of its own each time. */
export function getDefaultWorkHours(): WorkHourConfig {
  const createWorkDay = () => ({ shifts: [getDefaultShift()] });
  return {
    sameHoursEveryDay: true,
    weekSchedule: {
      mon: createWorkDay(),
      tue: createWorkDay(),
      wed: createWorkDay(),
      thu: createWorkDay(),
      fri: createWorkDay(),
      sat: {},
      sun: {},
    },
    enableAutoTrackingOutsideHours: true,
    tripTypeInsideHours: TripTypeId.BUSINESS,
    tripTypeOutsideHours: TripTypeId.PRIVATE,
    ...LEGACY_WORK_HOURS_FILL_IN,
  };
}

/** An unreadable document gives the defaults, and stays stored until the next save. */
export function getWorkHourConfig(user = getUser()): WorkHourConfig {
  const defaults = getDefaultWorkHours();
  if (!user?.workHourSettings) {
    return defaults;
  }
  try {
    const stored = JSON.parse(user.workHourSettings);
    if (!stored?.weekSchedule) {
      return defaults;
    }
    const weekSchedule = { ...stored.weekSchedule };
    for (const day of WEEKDAYS) {
      weekSchedule[day] = readDay(stored.weekSchedule[day]);
    }
    return { ...defaults, ...stored, weekSchedule, ...LEGACY_WORK_HOURS_FILL_IN };
  } catch (error) {
    logError(error, 'workHoursUtil # getWorkHourConfig');
    return defaults;
  }
}

interface StoredShift {
  start: { date: string };
  end: { date: string };
}

function readDay({ shifts, ...day }: { shifts?: StoredShift[] }): WeekSchedule[Weekday] {
  const readShift = ({ start, end }: StoredShift) => ({
    start: Time.fromDateString(start.date),
    end: Time.fromDateString(end.date),
  });
  return shifts ? { ...day, shifts: shifts.map(readShift) } : day;
}

/** Changes the given fields. Without a signed-in user nothing happens. */
export function saveWorkHourConfig(changes: Partial<WorkHourConfig>): void {
  const user = getUser();
  if (user) {
    const former = getWorkHourConfig(user);
    const config = { ...former, ...changes };
    const names = (Object.keys(changes) as (keyof WorkHourConfig)[]).filter(
      (name) => name !== 'changedAt' && JSON.stringify(config[name]) !== JSON.stringify(former[name]),
    );
    // After what the person saw, also by a clock that runs slow: the server would keep that.
    const time = Math.max(now().getTime(), ...Object.values(former.changedAt ?? {}).map((seen) => seen + 1));
    const changedAt = { ...former.changedAt, ...Object.fromEntries(names.map((name) => [name, time])) };
    UserDAO().setValueAndChange(user, 'workHourSettings', JSON.stringify({ ...config, changedAt }));
  }
}

/** For who begins to use work hours, or wants them as they were at first. */
export const saveDefaultWorkHourConfig = (): void => saveWorkHourConfig(getDefaultWorkHours());

/** Whether trips may start by themselves while the user doesn't work. */
export function isAutoTrackingEnabledOutsideWorkhours(): boolean {
  const user = getUser();
  return !user?.workHourSettings || getWorkHourConfig(user).enableAutoTrackingOutsideHours;
}
