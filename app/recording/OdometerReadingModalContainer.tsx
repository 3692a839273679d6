import { useDispatch, useSelector } from 'react-redux';
import { deleteOdometerReading, saveOdometerReading } from '../edits/odometerEdits';
import { interactions } from '../platform/interactions';
import { controlFlowEvent, setOdometerReadingModalVisible } from '../store/controlActions';
import type { Dispatch, Thunk } from '../store/dispatch';
import { odometerReadingModalParams } from '../store/odometerReadingModalParams';
import { setCurrentVehicle } from '../store/periodActions';
import type { StoreState } from '../store/rootReducer';
import { isSheetOpen } from '../store/slices/sheetsSlice';
import { OdometerReadingModal } from './OdometerReadingModal';

export function OdometerReadingModalContainer() {
  const dispatch = useDispatch<Dispatch>();
  const visible = useSelector(isSheetOpen('odometerReading'));
  const currentVehicleId = useSelector(({ selection }: StoreState) => selection.currentVehicleId);
  return (
    <OdometerReadingModal
      visible={visible}
      currentVehicleId={currentVehicleId}
      onClose={() => dispatch(hideOdometerReading())}
      onSaveAndClose={({ id, readAt, value, vehicle, coordinates }) => {
        if (vehicle.id !== currentVehicleId) {
          dispatch(setCurrentVehicle(vehicle.id));
        }
        saveOdometerReading(id, readAt, value, vehicle.id, coordinates?.lat, coordinates?.lon);
        dispatch(hideOdometerReading());
      }}
      deleteOdometerReading={(id) => dispatch(deleteOdometerReading(id))}
    />
  );
}

/** Whoever waits for the reading, such as the start of a trip, hears of it once the modal is gone. */
const hideOdometerReading = (): Thunk => (dispatch, getState) => {
  if (!isSheetOpen('odometerReading')(getState())) {
    return;
  }
  dispatch(setOdometerReadingModalVisible(false));
  interactions().runAfter(() => {
    const params = odometerReadingModalParams.get();
    odometerReadingModalParams.clear();
    if (params.onFinishedEvent) {
      dispatch(controlFlowEvent(params.onFinishedEvent, params));
    }
  });
};
