import type { ComponentProps } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { markStepKeyAsFinished, UserOnboardingStepKey } from '../edits/userOnboardingSteps';
import { setFirstVehicleNameAndType } from '../edits/vehicleEdits';
import { navigate, navigateBack } from '../navigation/navigation';
import { RouteNames } from '../navigation/routeNames';
import { SetupStepLocations } from '../onboarding/setup/SetupStepLocations';
import { SetupStepReimbursement } from '../onboarding/setup/SetupStepReimbursement';
import { SetupStepVehicle } from '../onboarding/setup/SetupStepVehicle';
import type { SetupLocationMode } from '../onboarding/setup/setupLocation';
import { LocationSelect } from '../onboarding/setup/setupLocationContainers';
import { SetupStepContext } from '../onboarding/setup/setupStepContext';
import type { Dispatch } from '../store/dispatch';
import type { StoreState } from '../store/rootReducer';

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

export function UserOnboardingStepLocationsContainer() {
  const { locationIdHome, locationIdWork, locationIdCustom } = useSelector(({ signup }: StoreState) => signup);
  const goTo = (screenMode: SetupLocationMode) => () =>
    navigate(RouteNames.HomeUserOnboardingStepLocationSelect, { params: { screenMode } });
  return (
    <SetupStepLocations
      context={SetupStepContext.onboarding}
      locationIdHome={locationIdHome}
      locationIdWork={locationIdWork}
      locationIdCustom={locationIdCustom}
      goToAddHome={goTo('home')}
      goToAddWork={goTo('work')}
      goToAddOther={goTo('other')}
      onSkip={navigateBack}
      onDone={navigateBack}
    />
  );
}

export const UserOnboardingStepLocationSelectContainer = (
  props: Pick<ComponentProps<typeof LocationSelect>, 'route'>,
) => <LocationSelect {...props} formRoute={RouteNames.HomeUserOnboardingStepLocationCreate} />;
