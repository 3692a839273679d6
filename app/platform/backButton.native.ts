import { BackHandler } from 'react-native';
import type { BackButton } from './backButton.types';
import { defineService } from './service';

export const backButton = defineService<BackButton>(() => ({
  addListener(listener) {
    const subscription = BackHandler.addEventListener('hardwareBackPress', listener);
    return () => subscription.remove();
  },
  exitApp: () => BackHandler.exitApp(),
}));
