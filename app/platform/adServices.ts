import type { AdServices } from './adServices.types';
import { defineService } from './service';

/** No installation that runs here came from the App Store. */
export const adServices = defineService<AdServices>(() => ({ getAttributionData: async () => undefined }));
