import { permissions } from './permissions';
import type { PushMessages } from './pushMessages.types';
import { defineService } from './service';

/** No service sends anything: a test says what arrives, and by which token this phone is reached. */
export const pushMessages = defineService<PushMessages>(() => ({
  register: async () => {},
  getToken: async () => undefined,
  hasPermission: async () => (await permissions().checkNotifications()).status === 'granted',
  addListener: () => () => {},
  addOpenedListener: () => () => {},
  setBackgroundHandler: () => {},
  getLaunchMessage: async () => undefined,
}));
