import { type Action, addListener, initial, isSupported, setItems } from 'expo-quick-actions';
import { AppState } from 'react-native';
import type { QuickActions, ShortcutItem } from './quickActions.types';
import { defineService } from './service';

export const quickActions = defineService<QuickActions>(() => {
  let initialAction = initial;
  let latestItems: readonly ShortcutItem[] = [];

  /** Android changes the menu only while the app is open, but trips also start and end when it isn't. */
  const show = () => {
    setItems(latestItems.map(toAction)).catch(() => {
      const subscription = AppState.addEventListener('change', (state) => {
        if (state === 'active') {
          subscription.remove();
          show();
        }
      });
    });
  };
  const setAll = (items: readonly ShortcutItem[]) => {
    latestItems = items;
    show();
  };
  return {
    isSupported,
    setItems: setAll,
    clearItems: () => setAll([]),
    async popInitialItem() {
      const action = initialAction;
      initialAction = undefined;
      return action ? toItem(action) : undefined;
    },
    addListener(listener) {
      const subscription = addListener((action) => listener(toItem(action)));
      return () => subscription.remove();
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
