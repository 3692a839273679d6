import type { ModuleTable } from './modules';

interface Content {
  title: string;
  body: string;
  data?: object;
  categoryIdentifier?: string;
}

interface Action {
  identifier: string;
  buttonTitle: string;
}

/** What the phone keeps for the app, also when no process of it runs. */
export class NotificationCenter {
  readonly shown = new Map<string, Content>();
  /** The buttons of each kind. */
  readonly categories = new Map<string, Action[]>();
  badge = 0;
}

/** Follows expo-notifications/android/.../notifications and ios/ExpoNotifications. */
export const notifications: ModuleTable = {
  ExpoPushTokenManager: () => ({}),
  ExpoNotificationsEmitter: () => ({ getLastNotificationResponse: () => null }),
  ExpoNotificationsHandlerModule: () => ({ handleNotificationAsync: async () => {} }),
  ExpoNotificationPermissionsModule: () => ({}),
  ExpoServerRegistrationModule: () => ({ getRegistrationInfoAsync: async () => null }),
  ExpoNotificationChannelManager: () => ({
    setNotificationChannelAsync: async (id: string, channel: object) => ({ id, ...channel }),
  }),
  ExpoNotificationCategoriesModule: ({ phone: { notifications: center } }) => ({
    async setNotificationCategoryAsync(id: string, actions: Action[]) {
      center.categories.set(id, actions);
    },
  }),
  ExpoNotificationScheduler: ({ phone: { notifications: center } }) => ({
    async scheduleNotificationAsync(id: string, content: Content) {
      center.shown.set(id, content);
      return id;
    },
  }),
  ExpoNotificationPresenter: ({ phone: { notifications: center } }) => ({
    async dismissNotificationAsync(id: string) {
      center.shown.delete(id);
    },
  }),
  ExpoBadgeModule: ({ phone: { notifications: center } }) => ({
    async setBadgeCountAsync(count: number) {
      center.badge = count;
      return true;
    },
  }),
};
