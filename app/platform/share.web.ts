import { defineService } from './service';
import type { Share } from './share.types';

export const share = defineService<Share>(() => ({
  async open({ message, title, url }) {
    try {
      await navigator.share({ text: message, title, url });
      return { success: true };
    } catch (error) {
      if (error instanceof DOMException && error.name === 'AbortError') {
        return { success: false, dismissedAction: true };
      }
      throw error;
    }
  },
}));
