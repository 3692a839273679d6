import { type SagaGenerator, takeEvery } from 'typed-redux-saga';
import { VehicleDAO } from '../database/userDatabase';
import { notify } from '../foundation/logUtil';
import type { ActionOf } from '../store/actions';
import { ActionTypes } from '../store/actionTypes';
import { setCurrentVehicleAndMonth } from '../store/periodActions';
import { put } from '../store/put';

export function* updateMonthAndVehicle(): SagaGenerator<void> {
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
  } catch (error) {
    notify(error, { vehicleId });
  }
}
