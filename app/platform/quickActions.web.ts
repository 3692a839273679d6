import { type CallLog, createCallLog } from './callLog';
import type { QuickActions } from './quickActions.types';
import { defineService } from './service';

/** Browsers let a page add nothing to that menu: what it would show stays in memory. */
export const quickActions = defineService<QuickActions & CallLog>(() => {
  const { record, getLatestCalls } = createCallLog();
  return {
    isSupported: async () => false,
    setItems: (items) => record('setItems', items),
    clearItems: () => record('clearItems'),
    popInitialItem: async () => undefined,
    addListener: () => () => {},
    getLatestCalls,
  };
});
