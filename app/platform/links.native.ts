import { Linking } from 'react-native';
import type { Links } from './links.types';
import { defineService } from './service';

export const links = defineService<Links>(() => ({
  async openUrl(url) {
    await Linking.openURL(url);
  },
  getInitialUrl: async () => (await Linking.getInitialURL()) ?? undefined,
  addListener(listener) {
    const subscription = Linking.addEventListener('url', ({ url }) => listener(url));
    return () => subscription.remove();
  },
}));
