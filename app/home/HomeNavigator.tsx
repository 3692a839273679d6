import { createStackNavigator } from '@react-navigation/stack';
import { useMemo } from 'react';
import { type TranslationKey, t } from '../localization/translations';
import { type RouteName, RouteNames } from '../navigation/routeNames';
import { defaultNavigationOptions } from '../ui/Header';
import { LazyScreen, type LoadScreen } from '../ui/LazyScreen';
import { createDefaultScreenOptions } from '../ui/screenOptions';
import { HomeScreen } from './HomeScreen';

interface StepRow {
  name: RouteName;
  load: LoadScreen;
  title: TranslationKey;
}

/** Each has a way back to the screen from which it was opened. */
const STEPS: readonly StepRow[] = [
  {
    name: RouteNames.HomeUserOnboardingSteps,
    load: async () => (await import('./UserOnboardingSteps')).UserOnboardingStepsContainer,
    title: 'user_onboarding_steps.title',
  },
  {
    name: RouteNames.HomeInboxLocationSelect,
    load: async () => (await import('../locations/SelectLocationContainer')).SelectLocationContainer,
    title: 'locations.select.header',
  },
  {
    name: RouteNames.HomeInboxLocationCreate,
    load: async () => (await import('../locations/CreateLocation')).CreateLocationContainer,
    title: 'locations.create.header',
  },
  {
    name: RouteNames.HomeInboxExtensionSelect,
    load: async () => (await import('../tripRoute/SelectExtensionContainer')).SelectExtensionContainer,
    title: 'trips.extension.extend_route_screen_title',
  },
  {
    name: RouteNames.HomeInboxExtensionSelectList,
    load: async () => (await import('../tripRoute/SelectExtensionListContainer')).SelectExtensionListContainer,
    title: 'trips.extension.select_route_screen_title',
  },
];

export function HomeNavigator() {
  const Stack = useMemo(() => createStackNavigator(), []);
  return (
    <Stack.Navigator screenOptions={{ ...defaultNavigationOptions, animation: 'none' }}>
      <Stack.Screen name={RouteNames.Home} component={HomeScreen} options={{ headerShown: false }} />
      {STEPS.map(({ name, load, title }) => (
        <Stack.Screen
          key={name}
          name={name}
          options={({ navigation }) => createDefaultScreenOptions(t(title), navigation.goBack)}
        >
          {(props) => <LazyScreen load={load} {...props} />}
        </Stack.Screen>
      ))}
    </Stack.Navigator>
  );
}
