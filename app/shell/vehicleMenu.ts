import { setVehicleModalVisible } from '../store/controlActions';
import type { Thunk } from '../store/dispatch';
import { setCurrentVehicle, updateMonthAndVehicle } from '../store/periodActions';
import { setLocalizationOptions } from '../store/recordThunks';
import { log } from '../telemetry/analytics';
import { keys, types } from '../telemetry/eventNames';
import { showCreateVehicle } from './settingsNavigation';
import { getCurrentMonth } from './userData';

/** In the place of a vehicle's id. */
export const CREATE_VEHICLE = 'create';

export const changeVehicle =
  (value: string): Thunk =>
  (dispatch, getState) => {
    dispatch(setVehicleModalVisible(false));
    if (value === CREATE_VEHICLE) {
      showCreateVehicle();
    } else if (value !== getState().sync.currentVehicleId) {
      dispatch(setCurrentVehicle(value));
      dispatch(updateMonthAndVehicle(getCurrentMonth(), value));
      dispatch(setLocalizationOptions(value));
      log(keys.ElementPressed, { type: types.Dropdown, name: 'vehicle_change', context: 'trips' });
    }
  };
