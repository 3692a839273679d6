import type { Clipboard } from './clipboard.types';
import { defineService } from './service';

export const clipboard = defineService<Clipboard>(() => ({
  // Only reading tells more, for which the browser may ask the person.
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
