import { call, type SagaGenerator, takeEvery } from 'typed-redux-saga';
import { getUser } from '../database/user';
import { UserState } from '../database/userState';
import { logError } from '../foundation/log';
import { leaveBreadcrumb } from '../foundation/logUtil';
import { ActionTypes } from '../store/actionTypes';
import { clearUserJustSignedUp } from '../store/authActions';
import { appStartupClearState, launchAfterUserInitComplete, launchAfterUserInitStart } from '../store/launchActions';
import { put } from '../store/put';
import { logUserNotFoundOnAppLaunch } from '../telemetry/events';
import { isAppInitialized } from './appInitialization';
import { reactAppInitialization } from './reactAppInitialization';

export function* launchAfterUserInitWatcher(): SagaGenerator<void> {
  yield* takeEvery(ActionTypes.INIT_USER_AND_PERMISSIONS_DONE, launchAfterUserInitSaga);
}

export function* appStartupWatcher(): SagaGenerator<void> {
  yield* takeEvery(ActionTypes.APP_STARTUP, appStartupSaga);
}

/** On Android, the process can outlive its screens. If so, this clears what the previous screens left in the store. */
function* appStartupSaga(): SagaGenerator<void> {
  if (isAppInitialized() && UserState.get().userId) {
    yield* put(appStartupClearState());
  }
}

function* launchAfterUserInitSaga(): SagaGenerator<void> {
  leaveBreadcrumb('start: sagas/launch # launchAfterUserInitSaga');
  yield* put(launchAfterUserInitStart());
  yield* put(clearUserJustSignedUp());
  const user = getUser();
  if (!user) {
    logUserNotFoundOnAppLaunch();
    logError(new Error('User not found'), 'launchAfterUserInitSaga');
    return;
  }
  yield* call(reactAppInitialization, user);
  yield* put(launchAfterUserInitComplete());
  leaveBreadcrumb('complete: sagas/launch # launchAfterUserInitSaga');
}
