import type { Links } from './links.types';
import { defineService } from './service';

/**
 * A page of its own is a link that led into the app, such as one from an e-mail. It is taken out of the address at once:
 * it may sign somebody in, and a reload must not follow it again.
 */
export const links = defineService<Links>(() => {
  const initialUrl = location.pathname === '/' ? undefined : location.href;
  if (initialUrl || location.search) {
    history.replaceState(history.state, '', '/');
  }
  return {
    async openUrl(url) {
      if (/^https?:/.test(url)) {
        window.open(url, '_blank', 'noopener');
      } else {
        location.href = url;
      }
    },
    getInitialUrl: async () => initialUrl,
    addListener: () => () => {},
  };
});
