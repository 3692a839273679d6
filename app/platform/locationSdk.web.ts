import type { LocationSdk } from './locationSdk.types';
import { createLocationSdkLog } from './locationSdkLog';
import { defineService } from './service';

/** Records nothing yet: of the SDK's work a browser has the log. */
export const locationSdk = defineService<
  Pick<LocationSdk, 'setConfig' | 'getState' | 'isIgnoringBatteryOptimizations' | 'logger'>
>(() => {
  const log = createLocationSdkLog();
  return {
    async setConfig({ logLevel, logMaxDays }) {
      log.configure({ logLevel, logMaxDays });
      return { enabled: false };
    },
    getState: async () => ({ enabled: false }),
    // Nothing in a browser can be exempted.
    isIgnoringBatteryOptimizations: async () => true,
    logger: log,
  };
});
