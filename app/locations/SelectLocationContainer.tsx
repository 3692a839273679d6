import { useSelector } from 'react-redux';
import { navigateBack } from '../navigation/navigation';
import type { StoreState } from '../store/rootReducer';
import { SelectLocation } from './SelectLocation';
import type { SelectLocationParams } from './selectLocationParams';

/** Opened over the trip to which the place belongs. */
export function SelectLocationContainer({ route }: { route: { params: SelectLocationParams } }) {
  const isConnected = useSelector(({ network }: StoreState) => network.isConnected);
  return (
    <SelectLocation
      {...route.params}
      hasInternetConnection={isConnected}
      showWeightedLocations={false}
      navigateToNextStep={navigateBack}
    />
  );
}
