import type { StackNavigationOptions } from '@react-navigation/stack';
import type { LoadScreen } from './LazyScreen';
import { type RouteName, RouteNames } from './routeNames';

export interface ScreenProps {
  navigation: { goBack(): void };
  route: { name: string; params?: Readonly<Record<string, unknown>> };
}

export interface ScreenRow {
  name: RouteName;
  load: LoadScreen;
  /** Without any, the screen has no header, appears at once and is left only by its own controls. */
  options?: StackNavigationOptions | ((props: ScreenProps) => StackNavigationOptions);
}

/** Every screen that stands above the tabs or comes before them. */
export const ROOT_SCREENS: readonly ScreenRow[] = [
  { name: RouteNames.Tabs, load: async () => (await import('./TabNavigator')).TabNavigator },
  { name: RouteNames.UserWelcome, load: async () => (await import('./Welcome')).WelcomeContainer },
  { name: RouteNames.Logout, load: async () => (await import('../onboarding/LogoutScreen')).LogoutScreenContainer },
];
