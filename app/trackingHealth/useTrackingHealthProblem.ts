import { useState } from 'react';
import { updateAutoTrackingPausedState } from '../autotracking/autoTrackingPause';
import { doesTrackingHealthProplemExist } from '../autotracking/trackingHealth';
import { useFreshLook } from '../ui/useFreshLook';

/** Looks anew whenever the person may have changed a setting. A pause that is over ends at the same moments. */
export function useTrackingHealthProblem(autoTrackingState: string): boolean {
  const [hasProblem, setProblem] = useState(false);
  const look = async () => {
    try {
      setProblem(await doesTrackingHealthProplemExist());
    } catch {
      // Reported where it failed. What was known stands.
    }
  };
  // What is asked of the phone depends on the state.
  useFreshLook(() => {
    updateAutoTrackingPausedState();
    look();
  }, autoTrackingState);
  return hasProblem;
}
