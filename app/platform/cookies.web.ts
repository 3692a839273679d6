import type { Cookies } from './cookies.types';
import { defineService } from './service';

/** Half of the key to the server's pages. Scripts can't delete the other half, but it is useless without this one. */
const PAGE_KEY = 'jorvela_page_key';

export const cookies = defineService<Cookies>(() => ({
  async removeSessionCookies() {
    const wasSignedIn = document.cookie.includes(`${PAGE_KEY}=`);
    // biome-ignore lint/suspicious/noDocumentCookie: browsers have the cookie store only on https.
    document.cookie = `${PAGE_KEY}=; Path=/; Max-Age=0; SameSite=Strict`;
    return wasSignedIn;
  },
}));
