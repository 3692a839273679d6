import { CommonActions, createNavigationContainerRef, StackActions } from '@react-navigation/native';
import { logNavigationEvent } from '../telemetry/analytics';
import type { RouteName } from './routeNames';

/** Filled by the container of all screens. Until that stands, every move does nothing. */
export const navigationRef = createNavigationContainerRef();

type RouteParams = Record<string, unknown>;

/** `params` go to the nested `screen` if one is named, and join those that the target has. */
export function navigate(name: RouteName, { params, screen }: { params?: RouteParams; screen?: RouteName } = {}): void {
  if (navigationRef.isReady()) {
    const routeParams = screen ? { screen, params, merge: true } : params;
    navigationRef.dispatch(CommonActions.navigate({ name, params: routeParams, merge: true }));
    logNavigationEvent(name);
  }
}

export function navigateBack(): void {
  if (navigationRef.isReady() && navigationRef.canGoBack()) {
    navigationRef.goBack();
  }
}

export function goBackMultiple(count: number): void {
  if (navigationRef.isReady()) {
    navigationRef.dispatch(StackActions.pop(count));
  }
}
