import {
  AndroidImportance,
  addNotificationResponseReceivedListener,
  DEFAULT_ACTION_IDENTIFIER,
  dismissNotificationAsync,
  getLastNotificationResponse,
  type NotificationResponse,
  scheduleNotificationAsync,
  setBadgeCountAsync,
  setNotificationCategoryAsync,
  setNotificationChannelAsync,
  setNotificationHandler,
} from 'expo-notifications';
import { createNotificationEvents } from './notificationEvents';
import type { NotificationContent, NotificationEvent, Notifications } from './notifications.types';
import { defineService } from './service';

export const notifications = defineService<Notifications>(() => {
  // Without a handler nothing is shown while the app is open.
  setNotificationHandler({
    handleNotification: async () => ({
      shouldShowBanner: true,
      shouldShowList: true,
      shouldPlaySound: false,
      shouldSetBadge: false,
    }),
  });
  const { onForegroundEvent, onBackgroundEvent, report } = createNotificationEvents();
  addNotificationResponseReceivedListener((response) => report(toEvent(response)));

  const setCategory = ({ id, actions }: Parameters<Notifications['setCategories']>[0][number]) =>
    setNotificationCategoryAsync(
      id,
      actions.map((action) => ({ identifier: action.id, buttonTitle: action.title })),
    );

  return {
    async createChannel({ id, name }) {
      return (await setNotificationChannelAsync(id, { name, importance: AndroidImportance.DEFAULT }))?.id ?? id;
    },
    async setCategories(categories) {
      await Promise.all(categories.map(setCategory));
    },
    async display({ id, title, body, data, ios, android }) {
      let categoryIdentifier = ios?.categoryId;
      if (android?.actions) {
        // Here buttons come with a category on Android too.
        const actions = android.actions.map(({ title, pressAction }) => ({ id: pressAction.id, title }));
        categoryIdentifier = actions.map((action) => action.id).join('_');
        await setCategory({ id: categoryIdentifier, actions });
      }
      await scheduleNotificationAsync({
        identifier: id,
        content: { title, body, data, categoryIdentifier, color: android?.color },
        trigger: android ? { channelId: android.channelId } : null,
      });
    },
    cancel: (id) => dismissNotificationAsync(id),
    async getLaunchNotification() {
      const response = getLastNotificationResponse();
      return response ? toContent(response) : undefined;
    },
    onForegroundEvent,
    onBackgroundEvent,
    async setBadgeCount(count) {
      await setBadgeCountAsync(count);
    },
  };
});

const toContent = ({ notification: { request } }: NotificationResponse): NotificationContent => ({
  id: request.identifier,
  title: request.content.title ?? '',
  body: request.content.body ?? '',
  data: request.content.data,
});

function toEvent(response: NotificationResponse): NotificationEvent {
  const notification = toContent(response);
  return response.actionIdentifier === DEFAULT_ACTION_IDENTIFIER
    ? { type: 'press', detail: { notification } }
    : { type: 'actionPress', detail: { notification, pressAction: { id: response.actionIdentifier } } };
}
