export interface PushMessage {
  data?: Record<string, string>;
  /** What the system itself showed: the link to open is its category on iOS, its click action on Android. */
  notification?: { title?: string; body?: string; ios?: { category?: string }; android?: { clickAction?: string } };
}

/** Messages that the server sends to this phone. Both `add` functions give the one that stops them. */
export interface PushMessages {
  register(): Promise<void>;
  getToken(): Promise<string | undefined>;
  hasPermission(): Promise<boolean>;
  addListener(listener: (message: PushMessage) => void): () => void;
  /** Called when a tap on a message brings the app back to the foreground. */
  addOpenedListener(listener: (message: PushMessage) => void): () => void;
  /** Set while the process starts. */
  setBackgroundHandler(handler: (message: PushMessage) => Promise<void>): void;
  /** The message whose tap started the app. */
  getLaunchMessage(): Promise<PushMessage | undefined>;
}
