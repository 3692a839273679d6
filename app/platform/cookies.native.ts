import { NativeModules, Platform } from 'react-native';
import type { Cookies } from './cookies.types';
import { defineService } from './service';

export const cookies = defineService<Cookies>(() => ({
  // iOS removes session cookies on its own.
  removeSessionCookies: async () =>
    Platform.OS === 'android' && new Promise<boolean>((resolve) => NativeModules.Networking.clearCookies(resolve)),
}));
