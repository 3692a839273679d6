import { CommonActions } from '@react-navigation/native';
import { logNavigationEvent } from '../telemetry/analytics';
import { navigationRef } from './navigation';
import type { RouteName } from './routeNames';

/** Leaves this route as the only one. */
export function navigateReset(name: RouteName): void {
  if (navigationRef.isReady()) {
    navigationRef.dispatch(CommonActions.reset({ index: 0, routes: [{ name }] }));
    logNavigationEvent(name);
  }
}
