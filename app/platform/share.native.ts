import { shareAsync } from 'expo-sharing';
import { Share as SystemSheet } from 'react-native';
import { defineService } from './service';
import type { Share } from './share.types';

export const share = defineService<Share>(() => ({
  async open({ message = '', title, subject, url, type }) {
    if (url?.startsWith('file:')) {
      // Does not tell whether the person chose anything.
      await shareAsync(url, { mimeType: type, dialogTitle: title });
      return { success: true };
    }
    // Android's sheet takes no address apart from the text.
    const text = [message, url].filter(Boolean).join('\n');
    const { action } = await SystemSheet.share({ message: text, title }, { subject });
    const dismissedAction = action === SystemSheet.dismissedAction;
    return { success: !dismissedAction, dismissedAction };
  },
}));
