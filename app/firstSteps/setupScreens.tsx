import type { ComponentProps } from 'react';
import { useDispatch } from 'react-redux';
import { markStepKeyAsFinished, UserOnboardingStepKey } from '../edits/userOnboardingSteps';
import { setFirstVehicleNameAndType } from '../edits/vehicleEdits';
import { RouteNames } from '../navigation/routeNames';
import { SetupStepReimbursement } from '../onboarding/setup/SetupStepReimbursement';
import { SetupStepVehicle } from '../onboarding/setup/SetupStepVehicle';
import { LocationSelect, LocationsOverview } from '../onboarding/setup/setupLocationContainers';
import { SetupStepContext } from '../onboarding/setup/setupStepContext';
import type { Dispatch } from '../store/dispatch';
import { trySync } from '../sync/syncUtils';

// The setup screens, for users who skipped them after the sign-up. Each leads back to the checklist.

interface StepProps {
  navigation: { goBack(): void };
}

function finishStep(key: UserOnboardingStepKey, { goBack }: StepProps['navigation']): void {
  markStepKeyAsFinished(key);
  goBack();
}

export function UserOnboardingStepVehicleContainer({ navigation }: StepProps) {
  const dispatch = useDispatch<Dispatch>();
  return (
    <SetupStepVehicle
      context={SetupStepContext.onboarding}
      setVehicleInformation={(name, vehicleTypeId) => dispatch(setFirstVehicleNameAndType(name, vehicleTypeId))}
      onSkip={navigation.goBack}
      onDone={() => finishStep(UserOnboardingStepKey.SETUP_VEHICLE, navigation)}
    />
  );
}

export const UserOnboardingStepReimbursementContainer = ({ navigation }: StepProps) => (
  <SetupStepReimbursement
    context={SetupStepContext.onboarding}
    onSkip={navigation.goBack}
    onDone={() => {
      finishStep(UserOnboardingStepKey.SETUP_REIMBURSEMENT, navigation);
      // Fetch the amounts of the trips, which the server has recalculated.
      trySync();
    }}
  />
);

export const UserOnboardingStepLocationsContainer = ({ navigation }: StepProps) => (
  <LocationsOverview
    selectRoute={RouteNames.HomeUserOnboardingStepLocationSelect}
    context={SetupStepContext.onboarding}
    onSkip={navigation.goBack}
    onDone={navigation.goBack}
  />
);

export const UserOnboardingStepLocationSelectContainer = (
  props: Pick<ComponentProps<typeof LocationSelect>, 'route'>,
) => <LocationSelect {...props} formRoute={RouteNames.HomeUserOnboardingStepLocationCreate} />;
