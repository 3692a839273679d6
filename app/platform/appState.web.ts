import type { AppState } from './appState.types';
import { defineService } from './service';
import { tellVisibility } from './simulation/pageVisibility';
import { isSystemPageOpen } from './simulation/permissionDialogs';

/** A page in a hidden tab or a minimised window is in the background, also one behind a simulated page of the system. */
export const appState = defineService<AppState>(() => {
  followPermission('geolocation');
  followPermission('notifications');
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

/**
 * A phone puts the app behind its questions and its settings, and the app looks anew when it is back. A browser asks
 * beside the page, which stays in front.
 */
async function followPermission(name: PermissionName): Promise<void> {
  try {
    const status = await navigator.permissions.query({ name });
    status.onchange = tellVisibility;
  } catch {
    // Not every browser tells.
  }
}
