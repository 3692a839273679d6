import { call, type SagaGenerator, takeEvery } from 'typed-redux-saga';
import { VehicleDAO } from '../database/userDatabase';
import { sagaDelay } from '../foundation/asyncHelpers';
import { logError } from '../foundation/log';
import { notify } from '../foundation/logUtil';
import type { ActionOf } from '../store/actions';
import { ActionTypes } from '../store/actionTypes';
import { getOdometerReadings, setCurrentVehicleAndMonth } from '../store/periodActions';
import { put } from '../store/put';

const READINGS_DELAY_MILLIS = 50;

export function* updateCurrentMonthVehicleAndGetOdometerReadings(): SagaGenerator<void> {
  yield* takeEvery(ActionTypes.UPDATE_MONTH_AND_VEHICLE, updateCurrentMonthAndVehicle);
}

function* updateCurrentMonthAndVehicle({
  payload: { newMonth, vehicleId },
}: ActionOf<'UPDATE_MONTH_AND_VEHICLE'>): SagaGenerator<void> {
  try {
    const vehicles = VehicleDAO().getAllActiveNotArchived();
    const vehicle = vehicleId ? vehicles.filtered('id == $0', vehicleId)[0] : vehicles[0];
    if (!vehicle) {
      throw new Error('There is no such vehicle in use');
    }
    yield* put(setCurrentVehicleAndMonth(vehicle.id, newMonth));
    yield* call(sagaDelay, READINGS_DELAY_MILLIS);
    if (vehicleId) {
      yield* put(getOdometerReadings(vehicleId));
    }
  } catch (error) {
    logError(error, 'trip#updateCurrentMonthAndVehicleAndGetOdometerReadings');
    notify(error, { vehicleId });
  }
}
