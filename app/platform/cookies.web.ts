import type { Cookies } from './cookies.types';
import { defineService } from './service';

/** Half of what opens the server's pages; the other half is out of a script's reach, and of no use without it. */
const PAGE_KEY = 'jorvela_page_key';

export const cookies = defineService<Cookies>(() => ({
  async removeSessionCookies() {
    const wasSignedIn = document.cookie.includes(`${PAGE_KEY}=`);
    // biome-ignore lint/suspicious/noDocumentCookie: browsers have the cookie store only on https.
    document.cookie = `${PAGE_KEY}=; Path=/; Max-Age=0; SameSite=Strict`;
    return wasSignedIn;
  },
}));
