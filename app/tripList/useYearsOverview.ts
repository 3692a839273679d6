import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { getAllTripsQuery, getFirstTrip, getLastTrip, type TripListFilterOptions } from '../domain/tripQueries';
import { fetchVehicle } from '../domain/vehicles';
import { now } from '../foundation/clock';
import { interactions } from '../platform/interactions';
import { getEmptyYearsOverview, getYearsOverviewFromTrips, type OverviewYear } from './yearsOverview';

/**
 * Sums the log while somebody looks at the sums: the newest year at once, and one earlier year after the other while the
 * app has nothing else to do.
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
    const found: OverviewYear[] = [];
    let cancel: (() => void) | undefined;
    const sumNext = () => {
      const { value, done } = remaining.next();
      if (done) {
        summed.current = state;
        setYears([...found]);
        return;
      }
      found.push(...value);
      // What was summed before stays until it is replaced, so that nobody loses their place.
      setYears((former) => [...found, ...former.filter(({ id }) => id < (found.at(-1)?.id ?? ''))]);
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

function* sumYears(filter?: TripListFilterOptions): Generator<OverviewYear[]> {
  const newest = getLastTrip(filter);
  const oldestStart = getFirstTrip(filter)?.startAt;
  const unit = fetchVehicle(newest?.vehicleId)?.distanceUnit;
  if (!newest?.startAt || !oldestStart) {
    yield getEmptyYearsOverview(now(), unit);
    return;
  }
  for (let year = newest.startAt.getFullYear(); year >= oldestStart.getFullYear(); year--) {
    const trips = getAllTripsQuery('desc', filter).filtered(
      'startAt >= $0 AND startAt < $1',
      new Date(year, 0),
      new Date(year + 1, 0),
    );
    yield getYearsOverviewFromTrips(trips, now(), unit);
  }
}
