import { locationSdk } from '../platform/locationSdk';
import { LOG_LEVEL_OFF, LOG_LEVEL_VERBOSE } from '../platform/locationSdk.types';

/** Decides how the location SDK is set up. */
export const GeoLibConfiguration = {
  async activateLogging(): Promise<void> {
    await locationSdk().setConfig({ logMaxDays: 7, logLevel: LOG_LEVEL_VERBOSE });
  },

  async deactivateLogging(): Promise<void> {
    await locationSdk().setConfig({ logMaxDays: 3, logLevel: LOG_LEVEL_OFF });
  },
};
