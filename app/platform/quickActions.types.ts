export interface ShortcutItem {
  type: string;
  title: string;
  subtitle: string;
  icon: string;
  userInfo: { url: string };
}

/** The menu of the app's icon on the home screen. Its items stay there while the app is not running. */
export interface QuickActions {
  isSupported(): Promise<boolean>;
  setItems(items: ShortcutItem[]): void;
  clearItems(): void;
  /** The item that opened the app, once. */
  popInitialItem(): Promise<ShortcutItem | undefined>;
  /** Gives the function that stops it. */
  addListener(listener: (item: ShortcutItem) => void): () => void;
}
