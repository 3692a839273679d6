import { Linking, Platform } from 'react-native';
import { showAndroidScreen } from './androidScreens.native';
import type { MailApp } from './mailApp.types';
import { defineService } from './service';

export const mailApp = defineService<MailApp>(() => ({
  async openInbox() {
    if (Platform.OS === 'ios') {
      await Linking.openURL('message:');
    } else {
      await showAndroidScreen('android.intent.action.MAIN', { category: 'android.intent.category.APP_EMAIL' });
    }
  },
}));
