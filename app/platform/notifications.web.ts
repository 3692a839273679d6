import type { Notifications } from './notifications.types';
import { defineService } from './service';

/**
 * They belong to the service worker, so that they can still be taken back after the page was loaded anew. Without the
 * person's consent, or without a worker, nothing is shown.
 */
export const notifications = defineService<
  Pick<Notifications, 'createChannel' | 'display' | 'cancel' | 'setBadgeCount'>
>(() => ({
  createChannel: async ({ id }) => id,
  async display({ id, title, body, data }) {
    if ('Notification' in globalThis && Notification.permission === 'granted') {
      await (await getWorker())?.showNotification(title, { tag: id, body, data });
    }
  },
  async cancel(id) {
    for (const notification of (await (await getWorker())?.getNotifications({ tag: id })) ?? []) {
      notification.close();
    }
  },
  async setBadgeCount(count) {
    await navigator.setAppBadge?.(count);
  },
}));

async function getWorker(): Promise<ServiceWorkerRegistration | undefined> {
  return navigator.serviceWorker?.getRegistration();
}
