import { type SagaGenerator, takeEvery, takeLeading } from 'typed-redux-saga';
import { ActionTypes } from '../store/actionTypes';
import { logout } from './logout';
import { authenticateWithToken, autoLogin, federatedSignIn, login, resetPassword } from './signIn';
import { federatedSignup, signup } from './signUp';

export function* doResetPassword(): SagaGenerator<void> {
  yield* takeEvery(ActionTypes.DO_RESET_PASSWORD, resetPassword);
}
export function* doLogout(): SagaGenerator<void> {
  yield* takeEvery(ActionTypes.DO_LOGOUT, logout);
}
export function* doLogin(): SagaGenerator<void> {
  yield* takeEvery(ActionTypes.DO_LOGIN, login);
}
export function* doAutoLogin(): SagaGenerator<void> {
  yield* takeEvery(ActionTypes.DO_AUTO_LOGIN, autoLogin);
}
export function* doFederatedSignIn(): SagaGenerator<void> {
  yield* takeEvery(ActionTypes.DO_FEDERATED_LOGIN, federatedSignIn);
}
export function* doAuthenticateWithToken(): SagaGenerator<void> {
  yield* takeEvery(ActionTypes.DO_AUTHENTICATE_WITH_TOKEN, authenticateWithToken);
}

// `takeLeading` ignores a second press. Otherwise users who have just signed up would be told that "this address has an
// account already".

export function* doSignup(): SagaGenerator<void> {
  yield* takeLeading(ActionTypes.DO_SIGNUP, signup);
}
export function* doFederatedSignup(): SagaGenerator<void> {
  yield* takeLeading(ActionTypes.DO_FEDERATED_SIGNUP, federatedSignup);
}
