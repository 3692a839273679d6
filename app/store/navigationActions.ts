import { ActionTypes } from './actionTypes';
import type { NavigationState } from './slices/navigationSlice';

/** Sent by the container of all screens with each move, the person's own ones included. */
export const navigationChange = (newState: NavigationState) => ({ type: ActionTypes.NAVIGATION_CHANGE, newState });
/** Names the screen that a move has led to. */
export const navigateUpdateRoute = (routeName: string) => ({ type: ActionTypes.NAVIGATION_UPDATE_ROUTE, routeName });
