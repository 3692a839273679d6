import type { NotificationEvent, Notifications } from './notifications.types';

interface NotificationEvents extends Pick<Notifications, 'onForegroundEvent' | 'onBackgroundEvent'> {
  report(event: NotificationEvent): void;
}

/** While the screens listen they get what happens to notifications; otherwise the handler of the background does. */
export function createNotificationEvents(): NotificationEvents {
  let foreground: ((event: NotificationEvent) => void) | undefined;
  let background: ((event: NotificationEvent) => Promise<void>) | undefined;
  return {
    onForegroundEvent(handler) {
      foreground = handler;
      return () => {
        if (foreground === handler) {
          foreground = undefined;
        }
      };
    },
    onBackgroundEvent(handler) {
      background = handler;
    },
    report: (event) => (foreground ?? background)?.(event),
  };
}
