import { useSelector } from 'react-redux';
import type { StoreState } from '../store/rootReducer';
import { SelectLocation } from './SelectLocation';
import type { SelectLocationParams } from './selectLocationParams';

interface SelectLocationContainerProps {
  navigation: { goBack(): void };
  route: { params: SelectLocationParams };
}

/** Opens on top of a trip, and closes when the user has chosen a place for it. */
export function SelectLocationContainer({ navigation, route }: SelectLocationContainerProps) {
  const isConnected = useSelector(({ network }: StoreState) => network.isConnected);
  return (
    <SelectLocation
      {...route.params}
      hasInternetConnection={isConnected}
      showWeightedLocations={false}
      navigateToNextStep={navigation.goBack}
    />
  );
}
