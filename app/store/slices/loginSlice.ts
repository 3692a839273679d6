import type { StoreAction } from '../actions';
import { type Changes, reduceSlice } from './reduceSlice';

export interface LoginState {
  email: string;
  password: string | undefined;
}

const INITIAL: LoginState = { email: '', password: '' };

const CHANGES: Changes<LoginState> = {
  LOGIN_SET_EMAIL: ({ email }) => ({ email }),
  LOGIN_SET_PASSWORD: ({ password }) => ({ password }),
  LOGIN_CLEAR_PASSWORD: () => ({ password: undefined }),
  LOGIN_CLEAR: () => INITIAL,
};

export function loginReducer(state = INITIAL, action: StoreAction): LoginState {
  return reduceSlice(state, action, CHANGES);
}
