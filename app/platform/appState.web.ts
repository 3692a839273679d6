import type { AppState } from './appState.types';
import { defineService } from './service';
import { isSystemPageOpen } from './simulation/permissionDialogs';

/** A page in a hidden tab or a minimised window is in the background, also one behind a simulated page of the system. */
export const appState = defineService<AppState>(() => {
  const getState = () => (document.visibilityState === 'hidden' || isSystemPageOpen() ? 'background' : 'active');
  return {
    getState,
    addListener(listener) {
      const report = () => listener(getState());
      document.addEventListener('visibilitychange', report);
      return () => document.removeEventListener('visibilitychange', report);
    },
  };
});
