import type { Links } from './links.types';
import { defineService } from './service';

/**
 * If the address has a path, it is a link into the app, for example from an email. Remove it from the address bar
 * immediately: it may sign the user in, and a reload must not open it again.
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
