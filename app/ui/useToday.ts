import { useEffect, useState } from 'react';
import { clearBackgroundTimeout, setScreenTimeout } from '../foundation/backgroundTimeouts';
import { now } from '../foundation/clock';
import { getEndOfPeriod, getStartOfPeriod, isToday, millisUntil } from '../foundation/dates';
import { useAppActive } from './useAppActive';

/** Phones put their clock right now and then. A timer that came before the end of the day would be the last one. */
const MARGIN_MILLIS = 60_000;

/** The beginning of the day, the same object until the next one begins. An app may stay open for weeks. */
export function useToday(): Date {
  const [today, setToday] = useState(getToday);
  const look = () => setToday((shown) => (isToday(shown) ? shown : getToday()));
  // A phone that sleeps holds up timers.
  useAppActive(look);
  // biome-ignore lint/correctness/useExhaustiveDependencies: one timer for each day
  useEffect(() => {
    const timeout = setScreenTimeout(look, millisUntil(getEndOfPeriod(today, 'day')) + MARGIN_MILLIS);
    return () => clearBackgroundTimeout(timeout);
  }, [today]);
  return today;
}

const getToday = () => getStartOfPeriod(now(), 'day');
