import { type CallLog, createCallLog } from './callLog';
import type { LinkAttribution } from './linkAttribution.types';
import { defineService } from './service';

/** Knows of no link: a test says by which one a person came. */
export const linkAttribution = defineService<LinkAttribution & CallLog>(() => {
  const { record, getLatestCalls } = createCallLog();
  return {
    getFirstReferringParams: async () => ({}),
    setIdentity: async (userId) => record('setIdentity', userId),
    logout: async () => record('logout'),
    subscribe: () => () => {},
    getLatestCalls,
  };
});
