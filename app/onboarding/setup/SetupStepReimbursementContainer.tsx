import { markStepKeyAsFinished, UserOnboardingStepKey } from '../../edits/userOnboardingSteps';
import { SetupStepReimbursement } from './SetupStepReimbursement';
import { useSetupStepEvents } from './useSetupStepEvents';

export function SetupStepReimbursementContainer() {
  const { onDone, ...others } = useSetupStepEvents('NAV_TO_SET_REIMBURSEMENT_SETTING');
  return (
    <SetupStepReimbursement
      {...others}
      onDone={() => {
        onDone();
        markStepKeyAsFinished(UserOnboardingStepKey.SETUP_REIMBURSEMENT);
      }}
    />
  );
}
