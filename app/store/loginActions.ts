import { ActionTypes } from './actionTypes';

/** These actions belong to the sign-in form. The sign-up form has its own email and password. */
export const setEmail = (email: string) => ({ type: ActionTypes.LOGIN_SET_EMAIL, email });
export const setPassword = (password: string) => ({ type: ActionTypes.LOGIN_SET_PASSWORD, password });
export const clearPassword = () => ({ type: ActionTypes.LOGIN_CLEAR_PASSWORD });
export const clearLogin = () => ({ type: ActionTypes.LOGIN_CLEAR });
