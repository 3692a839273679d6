import { startTransition, useEffect, useEffectEvent, useRef, useState } from 'react';
import type { TripRecord } from '../database/schemas/trip';
import { getAllTripsQuery, getFirstTrip, getLastTrip, type TripListFilterOptions } from '../domain/tripQueries';
import { getVehicle } from '../domain/vehicles';
import { now } from '../foundation/clock';
import { interactions } from '../platform/interactions';
import { getEmptyYearsOverview, getYearsOverviewFromTrips, type OverviewYear } from './yearsOverview';

/**
 * Sums the log while somebody looks at the sums: the latest trips at once, and the earlier ones while the app has nothing
 * else to do.
 */
export function useYearsOverview(isEnabled: boolean, filter?: TripListFilterOptions): readonly OverviewYear[] {
  const [years, setYears] = useState<readonly OverviewYear[]>([]);
  const summed = useRef('');

  const start = useEffectEvent(() => {
    const state = JSON.stringify([filter, describeTrips(filter), now().getFullYear()]);
    if (state === summed.current) {
      return;
    }
    const remaining = sumYears(filter);
    const found = new Map<string, OverviewYear>();
    let cancel: (() => void) | undefined;
    const sumNext = () => {
      const { value, done } = remaining.next();
      if (done) {
        summed.current = state;
        startTransition(() => setYears([...found.values()]));
        return;
      }
      for (const year of value.years) {
        found.set(year.id, year);
      }
      const isKnown = value.years.every(({ id }) => years.some((former) => former.id === id));
      // What was summed before stays until it is replaced, so that nobody loses their place.
      if (value.isWhole || !isKnown) {
        const last = value.years.at(-1)?.id ?? '';
        startTransition(() => setYears((former) => [...found.values(), ...former.filter(({ id }) => id < last)]));
      }
      cancel = interactions().runAfter(sumNext);
    };
    sumNext();
    return () => cancel?.();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: another filter gives other sums
  useEffect(() => (isEnabled ? start() : undefined), [isEnabled, filter]);

  return years;
}

/** Other trips, or trips that were changed, give another text. */
function describeTrips(filter?: TripListFilterOptions): string {
  const trips = getAllTripsQuery('desc', filter);
  return `${trips.length} ${trips.sum('updatedAt')}`;
}

interface Sums {
  years: OverviewYear[];
  /** No trip of these years is left to be read. */
  isWhole: boolean;
}

/** Reading a whole year would let whoever opens the sheet wait. */
const READ_FIRST = 150;
const READ_AT_ONCE = 450;

/** Gives the newest year again and again as far as it is known, then the one before it. */
function* sumYears(filter?: TripListFilterOptions): Generator<Sums, undefined> {
  const newest = getLastTrip(filter);
  const oldestStart = getFirstTrip(filter)?.startAt;
  if (!newest?.startAt || !oldestStart) {
    yield { years: getEmptyYearsOverview(), isWhole: true };
    return;
  }
  const unit = getVehicle(newest.vehicleId)?.distanceUnit;
  for (let date = newest.startAt.getFullYear(); date >= oldestStart.getFullYear(); date--) {
    const trips = getAllTripsQuery('desc', filter).filtered(
      'startAt >= $0 AND startAt < $1',
      new Date(date, 0),
      new Date(date + 1, 0),
    );
    // Until all are read. They leave out that vehicles count in several units and currencies.
    const totals = {
      tripsCount: trips.length,
      distance: trips.sum('distance'),
      reimbursement: trips.sum('reimbursementSubunit'),
    };
    const read: TripRecord[] = [];
    for (const trip of trips) {
      read.push(trip);
      const isWhole = read.length === totals.tripsCount;
      const isPause = read.length % READ_AT_ONCE === READ_FIRST;
      const [year] = isWhole || isPause ? getYearsOverviewFromTrips(read, now(), unit) : [];
      if (year) {
        // Of the last periods there may be more to read.
        const end = isWhole ? undefined : -1;
        const [months, weeks] = [year.months.slice(0, end), year.weeks.slice(0, end)];
        yield { years: [{ ...year, ...(isWhole ? undefined : totals), months, weeks }], isWhole };
      }
    }
  }
}
