import type { Network } from './network.types';
import { defineService } from './service';

export const network = defineService<Network>(() => ({
  isReachable: async () => navigator.onLine,
  addListener(listener) {
    const reportOnline = () => listener(true);
    const reportOffline = () => listener(false);
    window.addEventListener('online', reportOnline);
    window.addEventListener('offline', reportOffline);
    return () => {
      window.removeEventListener('online', reportOnline);
      window.removeEventListener('offline', reportOffline);
    };
  },
}));
