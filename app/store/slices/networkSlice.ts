import type { StoreAction } from '../actions';

export interface NetworkState {
  isConnected: boolean;
}

/** Told by whoever watches the phone's connection. */
export interface ConnectionChange {
  type: 'CONNECTION_CHANGE';
  isConnected: boolean;
}

export const connectionChange = (isConnected: boolean): ConnectionChange => ({
  type: 'CONNECTION_CHANGE',
  isConnected,
});

/** Counts as connected until somebody says otherwise: syncs would be dropped before the first look. */
const INITIAL: NetworkState = { isConnected: true };

export function networkReducer(state = INITIAL, action: StoreAction): NetworkState {
  return action.type === 'CONNECTION_CHANGE' && action.isConnected !== state.isConnected
    ? { isConnected: action.isConnected }
    : state;
}
