import type { ComponentProps, ReactElement } from 'react';
import { View } from 'react-native';
import type { DirectionsRoute } from '../../app/domain/directions';
import { parseLocationSuggestionEntity } from '../../app/domain/placeSuggestions';
import { LocationList } from '../../app/locations/LocationList';
import { SelectRouteBottomContainer } from '../../app/manualTrip/SelectRouteBottomContainer';
import { SelectRouteHeader } from '../../app/manualTrip/SelectRouteHeader';
import { SelectExtension } from '../../app/tripRoute/SelectExtension';

const ignore = () => {};
const ignoreAsync = async () => {};

const createSavedLocation = (id: string, name: string, address: string, distance?: number) =>
  ({ id, name, address, distance }) as never;
const MILL = createSavedLocation('mill', 'The Old Mill', 'Long Street 128, beside the station', 850);
const HOME = createSavedLocation('home', 'Home', 'Vasagatan 12');
const SHELL = parseLocationSuggestionEntity({
  id: 'shell',
  formattedAddress: 'Shell, Main Street 1',
  distance: 12_300,
});

const drawLocationList = (props: Partial<ComponentProps<typeof LocationList>>) => (
  <LocationList
    isStart={false}
    isGpsTrackedTrip
    hasSavedLocations
    areNearbyRequested={false}
    startLocationId="home"
    query=""
    result={{ savedLocations: [], suggestedLocations: [] }}
    isConnected
    isLoading={false}
    hasSearched
    onQueryChange={ignore}
    onSelect={ignore}
    {...props}
  />
);

const createRoute = (kilometres: number, summary: string) =>
  ({ distanceFormatted: `${kilometres} km`, summary }) as DirectionsRoute;
const ROUTES = [createRoute(12.4, 'Long Street, Bridge of the Old Harbour'), createRoute(15, 'E 45')];

const drawRouteChoice = (props: Partial<ComponentProps<typeof SelectRouteBottomContainer>>) => (
  <View style={{ flex: 1 }}>
    <SelectRouteHeader onBackButtonPress={ignore} startLocation={HOME} stopLocation={MILL} />
    <SelectRouteBottomContainer
      routes={ROUTES}
      areFromEarlierTrip={false}
      hasFailed={false}
      isEstimate={() => false}
      selectedRoute={ROUTES[0]}
      selectRoute={ignore}
      isLoading={false}
      routeSettings={[]}
      changeRouteSettings={ignore}
      loadMore={ignoreAsync}
      isConnected
      isSaving={false}
      style={{ flex: 1 }}
      onEdit={ignore}
      onConfirm={ignore}
      {...props}
    />
  </View>
);

export const placeScreens: Record<string, ReactElement> = {
  'extend-to-a-rough-place': (
    <SelectExtension
      isStart={false}
      title="12.4 km"
      summary="Your new stop location is 1.2 km from where we last tracked your vehicle."
      baseRoute={{ coordinates: [], distanceFormatted: '12.4 km' }}
      suggestedRoute={{ coordinates: [], distanceFormatted: '1.2 km' }}
      suggestionCount={1}
      isPinRough
      isExtending={false}
      isSaving={false}
      onExtendPress={ignore}
      onShowAllPress={ignore}
      onDoNotExtendPress={ignore}
    />
  ),
  'places-found': drawLocationList({
    query: 'Mill',
    result: { savedLocations: [MILL, HOME], suggestedLocations: [SHELL] },
  }),
  'places-none-yet': drawLocationList({ hasSavedLocations: false }),
  'places-none-near': drawLocationList({}),
  'places-no-results': drawLocationList({ query: 'A place that nobody knows' }),
  'routes-to-choose': drawRouteChoice({}),
  'route-used-before': drawRouteChoice({ routes: ROUTES.slice(0, 1), areFromEarlierTrip: true }),
  'route-estimated': drawRouteChoice({ routes: ROUTES.slice(1), selectedRoute: ROUTES[1], isEstimate: () => true }),
  'routes-none': drawRouteChoice({ routes: [], selectedRoute: undefined }),
  'routes-failed': drawRouteChoice({ routes: [], selectedRoute: undefined, hasFailed: true }),
};
