import { type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import type { UserRecord } from '../database/schemas/user';
import { getCountryNameFromCountryIdWithFallback } from '../domain/countryPicker';
import type { StoreAction } from '../store/actions';
import { ActionTypes } from '../store/actionTypes';
import type { ControlFlowAction } from '../store/controlFlowNames';
import { put } from '../store/put';
import type { StoreState } from '../store/rootReducer';
import {
  setCountry,
  setFederationTypeInProgress,
  setLocationIdCustom,
  setLocationIdHome,
  setLocationIdWork,
} from '../store/signupActions';
import { isInitialFlow } from './flows';
import { clearSetupProgress, getSetupProgress, saveSetupProgress } from './setupProgress';

/** Whoever closes the app on the way into it goes on there the next time. */
export function* rememberSetupProgress(): SagaGenerator<void> {
  yield* takeEvery(
    [
      ActionTypes.SIGNUP_SUCCESS,
      ActionTypes.FEDERATED_SIGNUP_SUCCESS,
      ActionTypes.SET_CONTROL_FLOW_ACTION,
      ActionTypes.SETUP_SET_LOCATION_ID_HOME,
      ActionTypes.SETUP_SET_LOCATION_ID_WORK,
      ActionTypes.SETUP_SET_LOCATION_ID_CUSTOM,
    ],
    function* (storeAction) {
      const action = getStep(storeAction as StoreAction);
      if (action) {
        const { federationTypeInProgress, locationIdHome, locationIdWork, locationIdCustom } = yield* select(
          ({ signup }: StoreState) => signup,
        );
        const former = getSetupProgress();
        saveSetupProgress({
          ...(action === former?.action && former),
          action,
          federationTypeInProgress,
          locationIdHome,
          locationIdWork,
          locationIdCustom,
        });
      }
    },
  );
  yield* takeEvery(ActionTypes.SETUP_CLEAR, clearSetupProgress);
}

function getStep(storeAction: StoreAction): ControlFlowAction | undefined {
  switch (storeAction.type) {
    case 'SIGNUP_SUCCESS':
    case 'FEDERATED_SIGNUP_SUCCESS':
      // The account is there, and its first step opens once the server has answered some more questions.
      return storeAction.user ? 'NAV_TO_SET_COUNTRY' : getSetupProgress()?.action;
    case 'SET_CONTROL_FLOW_ACTION': {
      // Questions that a step asks in between belong to that step.
      const { action } = storeAction;
      return isInitialFlow(action) && action !== 'INITIAL_NAV_TO_TABS' ? action : undefined;
    }
    default:
      return getSetupProgress()?.action;
  }
}

/** Gives the steps what those before them had left in the store. */
export function* restoreSetup(user: Pick<UserRecord, 'countryId'>): SagaGenerator<void> {
  const progress = getSetupProgress();
  if (progress) {
    const { countryId, countryName } = getCountryNameFromCountryIdWithFallback(user.countryId);
    yield* put(setCountry(countryId, countryName));
    yield* put(setFederationTypeInProgress(progress.federationTypeInProgress));
    yield* put(setLocationIdHome(progress.locationIdHome));
    yield* put(setLocationIdWork(progress.locationIdWork));
    yield* put(setLocationIdCustom(progress.locationIdCustom));
  }
}
