import type { ModuleTable } from './modules';

/** Follows expo-quick-actions: ExpoQuickActionsModule.kt and .swift. */
export const quickActions: ModuleTable = {
  ExpoQuickActions: (app) => ({
    maxCount: 4,
    initial: null,
    isSupported: async () => true,
    async setItems() {
      if (app.phone.os === 'android' && !app.isOpen) {
        throw new Error('currentActivity is null');
      }
    },
  }),
};
