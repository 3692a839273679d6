import { useDispatch, useSelector } from 'react-redux';
import { isVehicleActive } from '../domain/vehicles';
import { deleteOdometerReading, saveOdometerReading } from '../edits/odometerEdits';
import { setOdometerReadingModalVisible } from '../store/controlActions';
import type { Dispatch } from '../store/dispatch';
import { setCurrentVehicle } from '../store/periodActions';
import type { StoreState } from '../store/rootReducer';
import { isSheetOpen } from '../store/slices/sheetsSlice';
import { OdometerReadingModal } from './OdometerReadingModal';

export function OdometerReadingModalContainer() {
  const dispatch = useDispatch<Dispatch>();
  const visible = useSelector(isSheetOpen('odometerReading'));
  const currentVehicleId = useSelector(({ selection }: StoreState) => selection.currentVehicleId);
  const close = () => dispatch(setOdometerReadingModalVisible(false));
  return (
    <OdometerReadingModal
      visible={visible}
      currentVehicleId={currentVehicleId}
      onClose={close}
      onSave={({ id, readAt, value, vehicle, coordinates }) => {
        if (vehicle.id !== currentVehicleId && isVehicleActive(vehicle)) {
          dispatch(setCurrentVehicle(vehicle.id));
        }
        saveOdometerReading(id, readAt, value, vehicle.id, coordinates?.lat, coordinates?.lon);
      }}
      deleteOdometerReading={(id) => dispatch(deleteOdometerReading(id))}
    />
  );
}
