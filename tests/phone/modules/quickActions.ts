import type { ModuleTable } from './modules';

export interface MenuItem {
  id: string;
  title: string;
}

/** Follows expo-quick-actions: ExpoQuickActionsModule.kt and .swift, QuickActionsReactActivityLifecycleListener.kt. */
export const quickActions: ModuleTable = {
  ExpoQuickActions: (app) => ({
    maxCount: 4,
    // A constant: a process that began without a screen never learns which entry opens its first one.
    initial: app.launch?.menuItem ?? null,
    isSupported: async () => true,
    async setItems(items: MenuItem[]) {
      if (app.phone.os === 'android' && !app.isOpen) {
        throw new Error('currentActivity is null');
      }
      app.phone.menu = items;
    },
  }),
};
