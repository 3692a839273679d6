import type { AdServices } from './adServices.types';
import { defineService } from './service';

/** No advertising service is connected, so the app never learns which advertisement led to its installation. */
export const adServices = defineService<AdServices>(() => ({ getAttributionData: async () => undefined }));
