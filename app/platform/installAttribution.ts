import { type CallLog, createCallLog } from './callLog';
import type { InstallAttribution } from './installAttribution.types';
import { defineService } from './service';

export const installAttribution = defineService<InstallAttribution & CallLog>(() => {
  const { record, getLatestCalls } = createCallLog();
  return {
    create: (appToken) => record('create', appToken),
    trackEvent: (eventToken) => record('trackEvent', eventToken),
    unmount: () => record('unmount'),
    getLatestCalls,
  };
});
