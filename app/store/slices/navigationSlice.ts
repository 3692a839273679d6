import type { StoreAction } from '../actions';

/** As the navigation container reports it. */
export interface NavigationState {
  index?: number;
  routes: readonly { name: string; params?: object; state?: NavigationState }[];
}

const INITIAL: NavigationState = { index: 0, routes: [] };

/** The latest whole state of the navigation container. */
export function navigationReducer(state = INITIAL, action: StoreAction): NavigationState {
  return (action.type === 'NAVIGATION_CHANGE' && action.newState) || state;
}
