interface NotificationAction {
  id: string;
  title: string;
}

export interface NotificationContent {
  id: string;
  title: string;
  body: string;
  data?: Record<string, unknown>;
  ios?: { categoryId?: string };
  android?: {
    channelId: string;
    color: string;
    smallIcon: string;
    pressAction: { id: string; launchActivity: string };
    actions?: { title: string; pressAction: { id: string } }[];
  };
}

export interface NotificationEvent {
  type: 'dismissed' | 'press' | 'actionPress';
  detail: { notification?: NotificationContent; pressAction?: { id: string } };
}

/** Messages that the app itself shows outside its screens. */
export interface Notifications {
  /** Only on Android. Gives the channel's id; an existing channel is no error. */
  createChannel(channel: { id: string; name: string }): Promise<string>;
  /** Only on iOS: the buttons of each category. */
  setCategories(categories: { id: string; actions: NotificationAction[] }[]): Promise<void>;
  display(notification: NotificationContent): Promise<void>;
  cancel(id: string): Promise<void>;
  cancelAll(): Promise<void>;
  /** The notification whose tap started the app. */
  getLaunchNotification(): Promise<NotificationContent | undefined>;
  /** Gives the function that stops it. */
  onForegroundEvent(handler: (event: NotificationEvent) => void): () => void;
  /** Set while the process starts. */
  onBackgroundEvent(handler: (event: NotificationEvent) => Promise<void>): void;
  /** The number on the app's icon. */
  setBadgeCount(count: number): Promise<void>;
}
