import { logError } from '../foundation/log';
import { leaveBreadcrumb } from '../foundation/logUtil';
import { ActionTypes } from './actionTypes';
import type { Dispatch, Thunk } from './dispatch';
import { delaySyncIfInitiated } from './syncActions';

const SIGNAL_MILLIS = 200;

/** The screen on top saves its edits and leaves. */
export const navigateBackPress = (): Thunk => (dispatch) => {
  leaveBreadcrumb('index # navigateBackPress');
  dispatch({ type: ActionTypes.NAVIGATE_BACK_PRESS });
  endLater(dispatch, ActionTypes.END_NAVIGATE_BACK_PRESS, 'index # navigateBackPress');
};

/** The screen on top saves its edits. */
export const saveResourcePress = (): Thunk => (dispatch) => {
  dispatch({ type: ActionTypes.SAVE_RESOURCE_PRESS });
  endLater(dispatch, ActionTypes.END_SAVE_RESOURCE_PRESS, 'index # saveResourcePress');
};

function endLater(
  dispatch: Dispatch,
  type: 'END_NAVIGATE_BACK_PRESS' | 'END_SAVE_RESOURCE_PRESS',
  context: string,
): void {
  setTimeout(() => {
    try {
      dispatch(delaySyncIfInitiated());
      dispatch({ type });
    } catch (error) {
      logError(error, context);
    }
  }, SIGNAL_MILLIS);
}
