import { useMemo } from 'react';
import { getFirstTrip, getLastTrip, type TripListFilterOptions } from '../domain/tripQueries';
import { addMonths, getStartOfPeriod, subtractMonths } from '../foundation/dates';

interface MonthTripOverview {
  selectedMonth: Date;
  /** Their first moments, as far as the log has trips before or after. */
  previousMonth?: Date;
  nextMonth?: Date;
}

/** Months without trips are among them, but none before the first trip or after the last one. */
export function useMonthTripOverview(selectedMonth: Date, filter?: TripListFilterOptions): MonthTripOverview {
  return useMemo(() => getMonthTripOverview(selectedMonth, filter), [selectedMonth, filter]);
}

function getMonthTripOverview(selectedMonth: Date, filter?: TripListFilterOptions): MonthTripOverview {
  const start = getStartOfPeriod(selectedMonth, 'month');
  const [previousMonth, nextMonth] = [subtractMonths(start, 1), addMonths(start, 1)];
  const firstStart = getFirstTrip(filter)?.startAt;
  const lastStart = getLastTrip(filter)?.startAt;
  return {
    selectedMonth,
    previousMonth: firstStart && previousMonth >= getStartOfPeriod(firstStart, 'month') ? previousMonth : undefined,
    nextMonth: lastStart && nextMonth <= lastStart ? nextMonth : undefined,
  };
}
