import CookieManager from '@react-native-cookies/cookies';
import type { Cookies } from './cookies.types';
import { defineService } from './service';

export const cookies = defineService<Cookies>(() => ({
  removeSessionCookies: () => CookieManager.removeSessionCookies(),
}));
