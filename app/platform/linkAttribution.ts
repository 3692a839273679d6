import type { CallLog } from './callLog';
import { createCallLog } from './callLog';
import { clock } from './clock';
import type { LinkAttribution } from './linkAttribution.types';
import { links } from './links';
import { defineService } from './service';

/**
 * No attribution service is connected, so the app never learns of an advertisement. Like such a service, this reports
 * links that reach the running app asynchronously.
 */
export const linkAttribution = defineService<LinkAttribution & CallLog>(() => {
  const { record, getLatestCalls } = createCallLog();
  return {
    getFirstReferringParams: async () => ({}),
    setIdentity: async (userId) => record('setIdentity', userId),
    logout: async () => record('logout'),
    subscribe: ({ onOpenStart, onOpenComplete }) =>
      links().addListener((uri) =>
        clock().setTimeout(() => {
          onOpenStart({ uri, cachedInitialEvent: false });
          onOpenComplete({ uri, params: { '+non_branch_link': uri } });
        }, 0),
      ),
    getLatestCalls,
  };
});
