import { useNavigation } from '@react-navigation/native';
import { useSelector } from 'react-redux';
import type { DirectionsRoute } from '../domain/directions';
import type { Trip } from '../domain/tripQueries';
import { finalizeManualTripCreation } from '../edits/manualTrips';
import { delay } from '../foundation/asyncHelpers';
import type { StoreState } from '../store/rootReducer';
import { TrackingModule } from '../tracking/trackingModule';
import { showServerErrorAlert } from '../ui/alerts';
import { goBackFromSelectManualTripLocation, onManualTripRouteSelect } from './manualTripNavigation';
import type { ManualTripStep } from './manualTripParams';
import { SelectRoute } from './SelectRoute';

/** Afterwards the new trip is shown over the list of trips. */
export const SelectRouteContainer = (props: ManualTripStep) => (
  <RouteStep {...props} isInModal={false} leave={onManualTripRouteSelect} />
);

/** Afterwards the person is back at the details of the trip. */
export function SelectRouteInModalContainer(props: ManualTripStep) {
  const navigation = useNavigation();
  return <RouteStep {...props} isInModal leave={() => navigation.getParent()?.goBack()} />;
}

interface RouteStepProps extends ManualTripStep {
  isInModal: boolean;
  leave: (tripId: string) => void;
}

function RouteStep({ route: { params }, isInModal, leave }: RouteStepProps) {
  const isConnected = useSelector(({ network }: StoreState) => network.isConnected);
  const saveRoute = async (trip: Trip, route: DirectionsRoute) => {
    const { newStartLocationId, newStopLocationId } = params;
    if (await finalizeManualTripCreation(trip, newStartLocationId, newStopLocationId, route)) {
      TrackingModule.setMostRecentTrip(trip.id);
      // The other screens draw what has changed first: all at once would be slow to answer.
      await delay(0);
      leave(trip.id);
    } else {
      showServerErrorAlert();
    }
  };
  return (
    <SelectRoute
      params={params}
      hasInternetConnection={isConnected}
      isInModal={isInModal}
      saveRoute={saveRoute}
      goBack={goBackFromSelectManualTripLocation}
    />
  );
}
