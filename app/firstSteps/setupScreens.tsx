import type { ComponentProps } from 'react';
import { useDispatch } from 'react-redux';
import { markStepKeyAsFinished, UserOnboardingStepKey } from '../edits/userOnboardingSteps';
import { setFirstVehicleNameAndType } from '../edits/vehicleEdits';
import { navigateBack } from '../navigation/navigation';
import { RouteNames } from '../navigation/routeNames';
import { SetupStepReimbursement } from '../onboarding/setup/SetupStepReimbursement';
import { SetupStepVehicle } from '../onboarding/setup/SetupStepVehicle';
import { LocationSelect, LocationsOverview } from '../onboarding/setup/setupLocationContainers';
import { SetupStepContext } from '../onboarding/setup/setupStepContext';
import type { Dispatch } from '../store/dispatch';

// The screens of the setup once more, for who left them out. Each leads back to the checklist.

function finish(key: UserOnboardingStepKey): void {
  markStepKeyAsFinished(key);
  navigateBack();
}

export function UserOnboardingStepVehicleContainer() {
  const dispatch = useDispatch<Dispatch>();
  return (
    <SetupStepVehicle
      context={SetupStepContext.onboarding}
      setVehicleInformation={(name, vehicleTypeId) => dispatch(setFirstVehicleNameAndType(name, vehicleTypeId))}
      onSkip={navigateBack}
      onDone={() => finish(UserOnboardingStepKey.SETUP_VEHICLE)}
    />
  );
}

export const UserOnboardingStepReimbursementContainer = () => (
  <SetupStepReimbursement
    context={SetupStepContext.onboarding}
    onSkip={navigateBack}
    onDone={() => finish(UserOnboardingStepKey.SETUP_REIMBURSEMENT)}
  />
);

export const UserOnboardingStepLocationsContainer = () => (
  <LocationsOverview
    selectRoute={RouteNames.HomeUserOnboardingStepLocationSelect}
    context={SetupStepContext.onboarding}
    onSkip={navigateBack}
    onDone={navigateBack}
  />
);

export const UserOnboardingStepLocationSelectContainer = (
  props: Pick<ComponentProps<typeof LocationSelect>, 'route'>,
) => <LocationSelect {...props} formRoute={RouteNames.HomeUserOnboardingStepLocationCreate} />;
