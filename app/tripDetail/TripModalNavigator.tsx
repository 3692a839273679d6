import { createStackNavigator } from '@react-navigation/stack';
import { useMemo } from 'react';
import type { ScreenProps } from '../shell/rootScreens';
import { RouteNames } from '../shell/routeNames';
import { defaultNavigationOptions } from '../ui/Header';
import { TripEditModal } from './TripEditModal';

/** One trip, and above it the screens on which its places are chosen. */
export function TripModalNavigator() {
  const Stack = useMemo(() => createStackNavigator(), []);
  return (
    <Stack.Navigator screenOptions={defaultNavigationOptions}>
      <Stack.Screen name={RouteNames.TripModal} options={{ headerShown: false }}>
        {(props) => <TripEditModalContainer {...(props as ScreenProps)} />}
      </Stack.Screen>
    </Stack.Navigator>
  );
}

function TripEditModalContainer({ navigation, route: { params } }: ScreenProps) {
  const getText = (value: unknown) => (typeof value === 'string' ? value : '');
  return (
    <TripEditModal
      tripId={getText(params?.tripId)}
      navigationContext={getText(params?.context)}
      navigation={navigation}
    />
  );
}
