import { call, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { now } from '../foundation/clock';
import {
  clearJoiningProgress,
  getJoiningProgress,
  getJoiningSteps,
  saveJoiningProgress,
} from '../navigation/joiningProgress';
import { getCurrentRouteName, navigateReplace, resetRoot } from '../navigation/navigation';
import { RouteNames } from '../navigation/routeNames';
import { waitForWelcomeScreen } from '../rollout/experiments';
import { initializeSimulatedSignIn } from '../rollout/simulatedSignIn';
import { ActionTypes } from '../store/actionTypes';
import { setEmail as setLoginEmail } from '../store/loginActions';
import { put } from '../store/put';
import type { StoreState } from '../store/rootReducer';
import { setEmail, setName } from '../store/signupActions';

/** Phones end an app while its person looks for the code in their e-mails. */
export function* rememberJoiningProgress(): SagaGenerator<void> {
  yield* takeEvery(
    [
      ActionTypes.NAVIGATION_UPDATE_ROUTE,
      ActionTypes.SIGNUP_SET_NAME,
      ActionTypes.SIGNUP_SET_EMAIL,
      ActionTypes.LOGIN_SET_EMAIL,
    ],
    function* () {
      const { signup, login } = yield* select((state: StoreState) => state);
      const step = getCurrentRouteName();
      // What a provider has told about a person is known only to the screen.
      if (step && getJoiningSteps(step).length > 0 && !signup.federationTypeInProgress) {
        const { name, email: signupEmail } = signup;
        saveJoiningProgress({ step, name, signupEmail, loginEmail: login.email, savedAt: now().toISOString() });
      } else {
        clearJoiningProgress();
      }
    },
  );
}

/** For who is not signed in. The way back leads through the steps before. */
export function* openWelcome(): SagaGenerator<void> {
  // No button appears late, and moves the others.
  yield* call(initializeSimulatedSignIn);
  const progress = getJoiningProgress();
  if (!progress) {
    yield* call(waitForWelcomeScreen);
    navigateReplace({ routeName: RouteNames.UserWelcome });
    return;
  }
  // First: on any other screen, the next lines would clear the saved progress.
  resetRoot([RouteNames.UserWelcome, ...getJoiningSteps(progress.step)].map((name) => ({ name })));
  yield* put(setName(progress.name));
  yield* put(setEmail(progress.signupEmail));
  yield* put(setLoginEmail(progress.loginEmail));
}
