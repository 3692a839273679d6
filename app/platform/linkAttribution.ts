import type { CallLog } from './callLog';
import { createCallLog } from './callLog';
import { clock } from './clock';
import type { LinkAttribution } from './linkAttribution.types';
import { links } from './links';
import { defineService } from './service';

/** Knows of no advertisement. The links that reach the running app are told as the service would do it, a turn later. */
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
