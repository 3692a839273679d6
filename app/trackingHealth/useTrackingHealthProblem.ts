import { useEffect, useState } from 'react';
import { updateAutoTrackingPausedState } from '../autotracking/autoTrackingPause';
import { doesTrackingHealthProplemExist } from '../autotracking/trackingHealth';
import { useAppActive } from '../ui/useAppActive';

interface Navigation {
  addListener(event: 'focus', listener: () => void): () => void;
}

/** Looks anew whenever the person may have changed a setting. A pause that is over ends at the same moments. */
export function useTrackingHealthProblem(navigation: Navigation, autoTrackingState: string): boolean {
  const [hasProblem, setProblem] = useState(false);
  const [look] = useState(() => async () => {
    try {
      setProblem(await doesTrackingHealthProplemExist());
    } catch {
      // Reported where it failed. What was known stands.
    }
  });
  useEffect(() => {
    updateAutoTrackingPausedState();
    return navigation.addListener('focus', look);
  }, [navigation, look]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: what is asked of the phone depends on the state
  useEffect(() => void look(), [look, autoTrackingState]);
  useAppActive(() => {
    updateAutoTrackingPausedState();
    look();
  });
  return hasProblem;
}
