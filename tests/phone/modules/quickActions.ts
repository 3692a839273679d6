import type { ModuleTable } from './modules';

export interface MenuItem {
  id: string;
  title: string;
}

/** Follows expo-quick-actions: ExpoQuickActionsModule.kt and .swift, QuickActionsReactActivityLifecycleListener.kt. */
export const quickActions: ModuleTable = {
  ExpoQuickActions(app) {
    // Follows MainActivity.kt, as `app.config.js` makes it.
    app.onLifeChange((isOpen) => {
      if (isOpen && !app.hasScreens && app.launch?.menuItem) {
        app.emitExpo('ExpoQuickActions', 'onQuickAction', app.launch.menuItem);
      }
    });
    return {
      maxCount: 4,
      // A constant: a process that goes on without a screen never learns by it which entry opens the next one.
      initial: app.launch?.menuItem ?? null,
      isSupported: async () => true,
      async setItems(items: MenuItem[]) {
        if (app.phone.os === 'android' && !app.isOpen) {
          throw new Error('currentActivity is null');
        }
        app.phone.menu = items;
      },
    };
  },
};
