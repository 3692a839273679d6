import { NavigationContainer } from '@react-navigation/native';
import { createStackNavigator } from '@react-navigation/stack';
import { useMemo } from 'react';
import { useDispatch } from 'react-redux';
import type { Dispatch } from '../store/dispatch';
import { navigationChange } from '../store/navigationActions';
import { NavigationTheme } from '../ui/NavigationTheme';
import { LaunchScreenContainer } from './LaunchScreen';
import { LazyScreen } from './LazyScreen';
import { navigationRef } from './navigation';
import { ROOT_SCREENS, type ScreenProps } from './rootScreens';
import { RouteNames } from './routeNames';

const PLAIN = { headerShown: false, gestureEnabled: false, animation: 'none' } as const;

/** All screens of the app. */
export function MainNavigationStackContainer() {
  const dispatch = useDispatch<Dispatch>();
  return (
    <NavigationContainer
      ref={navigationRef}
      theme={NavigationTheme}
      documentTitle={{ enabled: false }}
      // A tab can be asked for while another screen lies over the tabs.
      navigationInChildEnabled
      onStateChange={(state) => state && dispatch(navigationChange(state))}
    >
      <MainStackNavigator />
    </NavigationContainer>
  );
}

function MainStackNavigator() {
  const Stack = useMemo(() => createStackNavigator(), []);
  return (
    <Stack.Navigator initialRouteName={RouteNames.Launch} screenOptions={PLAIN}>
      <Stack.Screen name={RouteNames.Launch} component={LaunchScreenContainer} />
      {ROOT_SCREENS.map(({ name, load, options }) => (
        <Stack.Screen
          key={name}
          name={name}
          options={typeof options === 'function' ? (props) => options(props as ScreenProps) : options}
        >
          {(props) => <LazyScreen load={load} {...props} />}
        </Stack.Screen>
      ))}
    </Stack.Navigator>
  );
}
