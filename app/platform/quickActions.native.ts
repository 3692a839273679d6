import { type Action, addListener, initial, setItems } from 'expo-quick-actions';
import { AppState, Platform } from 'react-native';
import type { QuickActions, ShortcutItem } from './quickActions.types';
import { defineService } from './service';

/**
 * On Android the package needs a screen: to change the menu, and while it loads, which happens at its first use, to learn
 * what opened the app. But trips also start and end without one.
 */
export const quickActions = defineService<QuickActions>(() => {
  let latestItems: readonly ShortcutItem[] = [];
  let chosen = initial;
  let listener: ((item: ShortcutItem) => void) | undefined;
  // Of an app whose screens were swiped away, an entry opens new ones, which don't listen yet.
  addListener((action) => {
    chosen = listener ? undefined : action;
    listener?.(toItem(action));
  });

  const showWithScreen = () => {
    const subscription = AppState.addEventListener('change', (state) => {
      if (state === 'active') {
        subscription.remove();
        show();
      }
    });
  };
  const show = () => {
    if (Platform.OS === 'android' && AppState.currentState !== 'active') {
      showWithScreen();
    } else {
      setItems(latestItems.map(toAction)).catch(showWithScreen);
    }
  };
  const setAll = (items: readonly ShortcutItem[]) => {
    latestItems = items;
    show();
  };
  return {
    // Android 7.0 has no such menu, and does nothing.
    isSupported: async () => true,
    setItems: setAll,
    clearItems: () => setAll([]),
    async popInitialItem() {
      const action = chosen;
      chosen = undefined;
      return action ? toItem(action) : undefined;
    },
    addListener(newListener) {
      listener = newListener;
      return () => {
        listener = listener === newListener ? undefined : listener;
      };
    },
  };
});

const toAction = ({ type, title, subtitle, icon, userInfo }: ShortcutItem): Action => ({
  id: type,
  title,
  subtitle,
  // The module writes the system's names of icons with a small letter first: "MarkLocation" is "markLocation".
  icon: icon.charAt(0).toLowerCase() + icon.slice(1),
  params: userInfo,
});

const toItem = ({ id, title, subtitle, icon, params }: Action): ShortcutItem => ({
  type: id,
  title,
  subtitle: subtitle ?? '',
  icon: icon ?? '',
  userInfo: { url: String(params?.url ?? '') },
});
