import { useEffect, useState } from 'react';
import { repeat } from '../../foundation/backgroundTimeouts';

const STEPS = 100;
/** How much each trip in the log adds to the duration of a step. */
const MILLIS_PER_TRIP = 0.15;
/** A log with fewer trips arrives too soon for a progress bar. */
const MIN_TRIPS = 100;

/**
 * Estimates the progress, because the log arrives in one piece. Returns a number from 0 to 0.99, or undefined for a
 * short log. Starts at 0 again with each new `attempt`.
 */
export function useSyncProgress(tripCount: number, attempt: number, isRunning: boolean): number | undefined {
  const [progress, setProgress] = useState({ attempt, steps: 0 });
  const steps = progress.attempt === attempt ? progress.steps : 0;
  const isAdvancing = isRunning && tripCount > MIN_TRIPS && steps < STEPS - 1;
  useEffect(() => {
    if (isAdvancing) {
      return repeat(
        () =>
          setProgress((latest) => ({
            attempt,
            steps: latest.attempt === attempt ? Math.min(latest.steps + 1, STEPS - 1) : 1,
          })),
        tripCount * MILLIS_PER_TRIP,
      );
    }
  }, [isAdvancing, tripCount, attempt]);
  return tripCount > MIN_TRIPS ? steps / STEPS : undefined;
}
