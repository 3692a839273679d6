import { type CallLog, createCallLog } from './callLog';
import type { FacebookSdk } from './facebookSdk.types';
import { defineService } from './service';

export const facebookSdk = defineService<FacebookSdk & CallLog>(() => {
  const { record, getLatestCalls } = createCallLog();
  return { initialize: () => record('initialize'), getLatestCalls };
});
