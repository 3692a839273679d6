import { ActionTypes } from './actionTypes';

/** The screens are there for the first time. */
export const appStartup = () => ({ type: ActionTypes.APP_STARTUP });
/** Puts every slice back to its beginning. */
export const appStartupClearState = () => ({ type: ActionTypes.APP_STARTUP_CLEAR_STATE });
export const launchAfterUserInitStart = () => ({ type: ActionTypes.LAUNCH_AFTER_USER_INIT_START });
export const launchAfterUserInitComplete = () => ({ type: ActionTypes.LAUNCH_AFTER_USER_INIT_COMPLETE });
