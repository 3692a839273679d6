import { StatusBar } from 'react-native';
import { initialWindowMetrics } from 'react-native-safe-area-context';
import type { Insets, SafeArea } from './safeArea.types';
import { defineService } from './service';

export const safeArea = defineService<SafeArea>(() => {
  let insets: Insets | undefined = initialWindowMetrics?.insets;
  return {
    getInsets: () => insets,
    setInsets(latest) {
      insets = latest;
    },
    getStatusBarHeight: () => StatusBar.currentHeight,
  };
});
