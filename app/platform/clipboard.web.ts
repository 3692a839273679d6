import type { Clipboard } from './clipboard.types';
import { defineService } from './service';

export const clipboard = defineService<Clipboard>(() => ({
  // Don't read the clipboard to find out whether it has text: the browser may ask the user for permission.
  hasText: async () => 'clipboard' in navigator && 'readText' in navigator.clipboard,
  async getText() {
    try {
      return await navigator.clipboard.readText();
    } catch {
      return '';
    }
  },
  setText: (text) => navigator.clipboard.writeText(text),
}));
