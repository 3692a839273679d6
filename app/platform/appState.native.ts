import { AppState as NativeAppState } from 'react-native';
import type { AppState, AppStateText } from './appState.types';
import { defineService } from './service';

export const appState = defineService<AppState>(() => ({
  getState: () => toText(NativeAppState.currentState),
  addListener(listener) {
    const subscription = NativeAppState.addEventListener('change', (state) => listener(toText(state)));
    return () => subscription.remove();
  },
}));

/** iOS may report no state while the app starts, and "extension" if only an app extension is running. */
function toText(state: string | null): AppStateText {
  return state === 'active' || state === 'background' || state === 'inactive' ? state : 'unknown';
}
