import { type CallLog, createCallLog } from './callLog';
import type { HelpCenterBeacon } from './helpCenter.types';
import { defineService } from './service';

export const helpCenterBeacon = defineService<HelpCenterBeacon & CallLog>(() => {
  const { record, getLatestCalls } = createCallLog();
  return {
    init: (beaconId) => record('init', beaconId),
    identify: (email, name) => record('identify', email, name),
    addAttribute: (name, value) => record('addAttribute', name, value),
    logout: () => record('logout'),
    open: () => record('open'),
    openArticle: (articleId) => record('openArticle', articleId),
    navigate: (route) => record('navigate', route),
    getLatestCalls,
  };
});
