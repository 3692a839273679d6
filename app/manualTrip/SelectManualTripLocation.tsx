import { useSelector } from 'react-redux';
import { SelectLocation } from '../locations/SelectLocation';
import { navigate, navigateReplace } from '../navigation/navigation';
import { RouteNames } from '../navigation/routeNames';
import type { StoreState } from '../store/rootReducer';
import type { ManualTripParams, ManualTripStep } from './manualTripParams';

export const SelectManualTripStartLocation = ({ route }: ManualTripStep) => <SelectEnd isStart {...route.params} />;
export const SelectManualTripStopLocation = ({ route }: ManualTripStep) => (
  <SelectEnd isStart={false} {...route.params} />
);

function SelectEnd({ isStart, tripId, isEdit }: ManualTripParams & { isStart: boolean }) {
  const isConnected = useSelector(({ network }: StoreState) => network.isConnected);
  return (
    <SelectLocation
      tripId={tripId}
      isStart={isStart}
      isEdit={isEdit}
      tripIsActive={false}
      hasInternetConnection={isConnected}
      showWeightedLocations
      navigateToNextStep={(_, locationId) => goOnWithLocation(isStart, locationId, { tripId, isEdit })}
    />
  );
}

/**
 * To the next step. Of a trip that is in the log already only one end changes. The form of a new location gives its place
 * to that step: who goes back is done with it.
 */
export function goOnWithLocation(
  isStart: boolean,
  locationId: string,
  { tripId, isEdit }: ManualTripParams,
  isLocationNew = false,
): void {
  const choice = isStart ? { newStartLocationId: locationId } : { newStopLocationId: locationId };
  const routeName = isStart && !isEdit ? RouteNames.ManualTripStop : RouteNames.ManualTripRoute;
  const params = { tripId, isEdit, ...choice };
  if (isLocationNew) {
    navigateReplace({ routeName, params });
  } else {
    navigate(routeName, { params });
  }
}
