import { put, type SagaGenerator, takeLatest } from 'typed-redux-saga';
import { getCurrentRouteName } from '../navigation/navigation';
import { ActionTypes } from '../store/actionTypes';
import { navigateUpdateRoute } from '../store/navigationActions';

export function* watchNavigation(): SagaGenerator<void> {
  yield* takeLatest(ActionTypes.NAVIGATION_CHANGE, function* () {
    const routeName = getCurrentRouteName();
    if (routeName) {
      yield* put(navigateUpdateRoute(routeName));
    }
  });
}
