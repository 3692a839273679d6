import type { JVBridgeState } from './jvBridge.types';
import { defineService } from './service';

/** A browser has no activity, refreshes nothing in the background, and protects its files by itself. */
export const jvBridge = defineService<JVBridgeState>(() => ({
  getActivityState: async () => undefined,
  getMonitoringInitiated: async () => undefined,
  getBackgroundRefreshStatus: async () => 'unavailable',
  updateRealmFolderPermissions: () => {},
}));
