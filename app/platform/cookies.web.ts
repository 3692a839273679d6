import type { Cookies } from './cookies.types';
import { defineService } from './service';

/** The pages of the app's own server keep none, and those of others are out of a page's reach. */
export const cookies = defineService<Cookies>(() => ({ removeSessionCookies: async () => false }));
