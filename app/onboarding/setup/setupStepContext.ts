/** Where a step is shown: after a sign-up, or later from the checklist on the home screen. */
export const SetupStepContext = { signup: 'signup', onboarding: 'onboarding' } as const;
export type SetupStepContext = (typeof SetupStepContext)[keyof typeof SetupStepContext];

/** What every step is given by its container. */
export interface SetupStepProps {
  /** The sign-up, unless told. */
  context?: SetupStepContext;
  onDone: () => void;
  onSkip: () => void;
  /** Without it there is no way back. */
  onBack?: () => void;
}
