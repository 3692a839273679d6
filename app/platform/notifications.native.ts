import {
  AndroidImportance,
  dismissNotificationAsync,
  scheduleNotificationAsync,
  setBadgeCountAsync,
  setNotificationChannelAsync,
  setNotificationHandler,
} from 'expo-notifications';
import type { Notifications } from './notifications.types';
import { defineService } from './service';

export const notifications = defineService<
  Pick<Notifications, 'createChannel' | 'display' | 'cancel' | 'setBadgeCount'>
>(() => {
  // Without a handler nothing is shown while the app is open.
  setNotificationHandler({
    handleNotification: async () => ({
      shouldShowBanner: true,
      shouldShowList: true,
      shouldPlaySound: false,
      shouldSetBadge: false,
    }),
  });
  return {
    async createChannel({ id, name }) {
      return (await setNotificationChannelAsync(id, { name, importance: AndroidImportance.DEFAULT }))?.id ?? id;
    },
    async display({ id, title, body, data, ios, android }) {
      await scheduleNotificationAsync({
        identifier: id,
        content: { title, body, data, categoryIdentifier: ios?.categoryId, color: android?.color },
        trigger: android ? { channelId: android.channelId } : null,
      });
    },
    cancel: (id) => dismissNotificationAsync(id),
    async setBadgeCount(count) {
      await setBadgeCountAsync(count);
    },
  };
});
