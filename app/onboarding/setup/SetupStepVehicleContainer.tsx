import { useDispatch } from 'react-redux';

import { markStepKeyAsFinished, UserOnboardingStepKey } from '../../edits/userOnboardingSteps';
import { setFirstVehicleNameAndType } from '../../edits/vehicleEdits';

import type { Dispatch } from '../../store/dispatch';

import { SetupStepVehicle } from './SetupStepVehicle';
import { useSetupStepEvents } from './useSetupStepEvents';

export function SetupStepVehicleContainer() {
  const dispatch = useDispatch<Dispatch>();
  const { onDone, ...others } = useSetupStepEvents('NAV_TO_SET_VEHICLE_NAME');
  return (
    <SetupStepVehicle
      {...others}
      onDone={() => {
        onDone();
        markStepKeyAsFinished(UserOnboardingStepKey.SETUP_VEHICLE);
      }}
      setVehicleInformation={(name, vehicleTypeId) => dispatch(setFirstVehicleNameAndType(name, vehicleTypeId))}
    />
  );
}
