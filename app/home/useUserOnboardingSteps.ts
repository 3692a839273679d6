import { useState } from 'react';
import { getUserOnboardingStepsQuery, updateUserOnboardingSteps } from '../edits/userOnboardingSteps';
import { useScreenInFocus } from '../ui/screenHooks';
import { useAppActive } from '../ui/useAppActive';
import { useDataList } from '../ui/useDataList';

/** The checklist of a new person. Looks for steps that were done elsewhere each time the screen or the app is back. */
export function useUserOnboardingSteps() {
  const [query] = useState(getUserOnboardingStepsQuery);
  useScreenInFocus(updateUserOnboardingSteps);
  useAppActive(updateUserOnboardingSteps);
  return useDataList(query).data;
}
