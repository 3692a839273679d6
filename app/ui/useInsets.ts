import { createContext, useContext } from 'react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { isAndroid } from '../foundation/platformFacts';
import type { Insets } from '../platform/safeArea.types';
import { getSafeAreaInsets } from './screenFacts';

/** Whether the tab bar stands below, which keeps clear of the phone's lower edge for all that is above it. */
export const IsAboveTabBar = createContext(false);

/** The safe area of the window as it is now; that of the start where no provider stands above. */
export function useWindowInsets(): Insets {
  return useContext(SafeAreaInsetsContext) ?? getSafeAreaInsets();
}

/** What a screen has to keep clear of at its own edges. */
export function useInsets(): Insets {
  const insets = useWindowInsets();
  return useContext(IsAboveTabBar) ? { ...insets, bottom: 0 } : insets;
}

/** What the clock covers of a page that lies over the screen. An iPhone's begins below it. */
export function usePageTop(): number {
  const { top } = useWindowInsets();
  return isAndroid() ? top : 0;
}
