import type { FederatedAuthResult } from '../platform/federatedSignIn.types';
import { ActionTypes } from './actionTypes';

/** These actions belong to the sign-up form and the steps after it. */
export const setEmail = (email: string) => ({ type: ActionTypes.SIGNUP_SET_EMAIL, email });
export const setPassword = (password: string) => ({ type: ActionTypes.SIGNUP_SET_PASSWORD, password });
export const setName = (name: string) => ({ type: ActionTypes.SIGNUP_SET_NAME, name });
export const setCountry = (country: string, countryName: string) => ({
  type: ActionTypes.SIGNUP_SET_COUNTRY,
  country,
  countryName,
});
export const setTermsOfServiceAccepted = (accepted: boolean) => ({
  type: ActionTypes.SIGNUP_SET_TERMS_OF_SERVICE_ACCEPTED,
  accepted,
});
export const setFederationTypeInProgress = (federationType?: FederatedAuthResult['federationType']) => ({
  type: ActionTypes.SIGNUP_SET_FEDERATION_TYPE_IN_PROGRESS,
  federationType,
});
export const setLocationIdHome = (id?: string) => ({ type: ActionTypes.SETUP_SET_LOCATION_ID_HOME, id });
export const setLocationIdWork = (id?: string) => ({ type: ActionTypes.SETUP_SET_LOCATION_ID_WORK, id });
export const setLocationIdCustom = (id?: string) => ({ type: ActionTypes.SETUP_SET_LOCATION_ID_CUSTOM, id });
export const clearSignup = () => ({ type: ActionTypes.SIGNUP_CLEAR });
export const clearSetup = () => ({ type: ActionTypes.SETUP_CLEAR });
