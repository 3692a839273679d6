import type { ActionOf, StoreAction } from '../actions';
import type { ActionType } from '../actionTypes';

/** By action type: the fields that it changes. */
export type Changes<State> = { [Type in ActionType]?: (action: ActionOf<Type>, state: State) => Partial<State> };

/** The same object for an action that changes nothing here, so that nobody draws anew. */
export function reduceSlice<State extends object>(state: State, action: StoreAction, changes: Changes<State>): State {
  const change = changes[action.type as ActionType] as
    | ((action: StoreAction, state: State) => Partial<State>)
    | undefined;
  return change ? { ...state, ...change(action, state) } : state;
}
