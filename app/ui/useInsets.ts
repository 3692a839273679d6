import { useContext } from 'react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import type { Insets } from '../platform/safeArea.types';
import { getSafeAreaInsets } from './screenFacts';

/** The safe area as it is now; that of the start where no provider stands above. */
export function useInsets(): Insets {
  return useContext(SafeAreaInsetsContext) ?? getSafeAreaInsets();
}
