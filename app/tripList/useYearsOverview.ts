import { startTransition, useEffect, useEffectEvent, useRef, useState } from 'react';
import { getAllTripsQuery, getFirstTrip, getLastTrip, type TripListFilterOptions } from '../domain/tripQueries';
import { getVehicle } from '../domain/vehicles';
import { now } from '../foundation/clock';
import { interactions } from '../platform/interactions';
import { getEmptyYearsOverview, getYearsOverviewFromTrips, type OverviewYear, type SummedTrip } from './yearsOverview';

interface SummedYear {
  /** Other trips, or trips that were changed, give another text. */
  state: string;
  year: OverviewYear;
}

/**
 * Sums the log while somebody looks at the sums, the latest trips first, and always while the app has nothing else to do.
 */
export function useYearsOverview(isEnabled: boolean, filter?: TripListFilterOptions): readonly OverviewYear[] {
  const [years, setYears] = useState<readonly OverviewYear[]>([]);
  const summed = useRef(new Map<string, SummedYear>());

  const start = useEffectEvent(() => {
    const remaining = sumYears(summed.current, filter);
    const found = new Map<string, OverviewYear>();
    let cancel: () => void;
    const sumNext = () => {
      const { value, done } = remaining.next();
      if (done) {
        startTransition(() => setYears((former) => keepSame(former, [...found.values()])));
        return;
      }
      for (const year of value.years) {
        found.set(year.id, year);
      }
      const isKnown = value.years.every(({ id }) => years.some((former) => former.id === id));
      // What was summed before stays until it is replaced, so that nobody loses their place.
      if (value.isWhole || !isKnown) {
        const last = value.years.at(-1)?.id ?? '';
        const getNext = (former: readonly OverviewYear[]) => [
          ...found.values(),
          ...former.filter(({ id }) => id < last),
        ];
        startTransition(() => setYears((former) => keepSame(former, getNext(former))));
      }
      cancel = interactions().runAfter(sumNext);
    };
    // What shows the sums comes first.
    cancel = interactions().runAfter(sumNext);
    return () => cancel();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: another filter gives other sums
  useEffect(() => (isEnabled ? start() : undefined), [isEnabled, filter]);

  return years;
}

/** Spares React from drawing the same years again. */
const keepSame = (former: readonly OverviewYear[], next: readonly OverviewYear[]) =>
  next.length === former.length && next.every((year, index) => year === former[index]) ? former : next;

interface Sums {
  years: OverviewYear[];
  /** No trip of these years is left to be read. */
  isWhole: boolean;
}

/** Trips. Reading a whole year would let whoever presses something meanwhile wait. */
const READ_AT_ONCE = 150;

/**
 * Gives the newest year as far as it is known, the whole year, and then the one before it, with pauses in between. Years in
 * `summed` are read again only after a change.
 */
function* sumYears(summed: Map<string, SummedYear>, filter?: TripListFilterOptions): Generator<Sums, undefined> {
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
    const state = JSON.stringify([filter, unit, now().getFullYear(), totals.tripsCount, trips.sum('updatedAt')]);
    const former = summed.get(`${date}`);
    if (former?.state === state) {
      yield { years: [former.year], isWhole: true };
      continue;
    }
    const read: SummedTrip[] = [];
    for (const { startAt, tripTypeId, distance, reimbursementSubunit, vehicleId } of trips) {
      read.push({ startAt, tripTypeId, distance, reimbursementSubunit, vehicleId });
      const isWhole = read.length === totals.tripsCount;
      const [year] = isWhole || read.length === READ_AT_ONCE ? getYearsOverviewFromTrips(read, now(), unit) : [];
      if (year && isWhole) {
        summed.set(year.id, { state, year });
        yield { years: [year], isWhole };
      } else if (year) {
        // Of the last periods there may be more to read.
        const [months, weeks] = [year.months.slice(0, -1), year.weeks.slice(0, -1)];
        yield { years: [{ ...year, ...totals, months, weeks }], isWhole };
      } else if (read.length % READ_AT_ONCE === 0) {
        yield { years: [], isWhole };
      }
    }
  }
}
