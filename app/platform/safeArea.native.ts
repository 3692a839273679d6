import { StatusBar } from 'react-native';
import { initialWindowMetrics } from 'react-native-safe-area-context';
import type { SafeArea } from './safeArea.types';
import { defineService } from './service';

export const safeArea = defineService<SafeArea>(() => ({
  getInitialInsets: () => initialWindowMetrics?.insets,
  measure: async () => initialWindowMetrics?.insets,
  getStatusBarHeight: () => StatusBar.currentHeight,
}));
