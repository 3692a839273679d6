import { useMemo, useRef } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { getPolylineArrayFromTrip } from '../domain/polylines';
import { getTrip } from '../domain/tripQueries';
import { getVehicle } from '../domain/vehicles';
import { navigateBack } from '../navigation/navigation';
import { setSplitTripModalTripId } from '../store/controlActions';
import type { Dispatch } from '../store/dispatch';
import type { StoreState } from '../store/rootReducer';
import { isSheetOpen } from '../store/slices/sheetsSlice';
import { PageModal } from '../ui/PageModal';
import { SplitMap } from './SplitMap';

/** Opens over the trip as soon as the store names one to split. */
export function SplitTripContainer() {
  const dispatch = useDispatch<Dispatch>();
  const isOpen = useSelector(isSheetOpen('splitTrip'));
  const tripId = useSelector(({ sheets }: StoreState) => sheets.splitTripModalTripId);
  return (
    <SplitTripModal
      tripId={isOpen ? tripId : undefined}
      hideSplitTrip={() => dispatch(setSplitTripModalTripId(undefined))}
    />
  );
}

function SplitTripModal({ tripId, hideSplitTrip }: { tripId?: string; hideSplitTrip: () => void }) {
  const shown = useMemo(() => {
    const trip = getTrip(tripId);
    const distanceUnit = getVehicle(trip?.vehicleId)?.distanceUnit;
    return trip && distanceUnit
      ? { tripId: trip.id, tripRoute: getPolylineArrayFromTrip(trip), distanceUnit }
      : undefined;
  }, [tripId]);
  // The map stays on its page while that slides away.
  const latest = useRef(shown);
  latest.current = shown ?? latest.current;
  return (
    <PageModal visible={shown !== undefined} hideHeader onModalDismiss={hideSplitTrip}>
      {latest.current && (
        <SplitMap
          {...latest.current}
          onClose={hideSplitTrip}
          onSplittingTripDone={() => {
            hideSplitTrip();
            navigateBack();
          }}
        />
      )}
    </PageModal>
  );
}
