import { startActivityAsync } from 'expo-intent-launcher';
import { Linking, Platform } from 'react-native';
import type { MailApp } from './mailApp.types';
import { defineService } from './service';

export const mailApp = defineService<MailApp>(() => ({
  async openInbox() {
    if (Platform.OS === 'ios') {
      await Linking.openURL('message:');
    } else {
      await startActivityAsync('android.intent.action.MAIN', { category: 'android.intent.category.APP_EMAIL' });
    }
  },
}));
