import { getStringAsync, hasStringAsync, setStringAsync } from 'expo-clipboard';
import type { Clipboard } from './clipboard.types';
import { defineService } from './service';

export const clipboard = defineService<Clipboard>(() => ({
  hasText: hasStringAsync,
  getText: getStringAsync,
  async setText(text) {
    await setStringAsync(text);
  },
}));
