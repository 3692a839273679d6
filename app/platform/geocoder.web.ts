import type { Geocoder } from './geocoder.types';
import { defineService } from './service';

/** A browser knows no places: the app goes on to ask the server. */
export const geocoder = defineService<Geocoder>(() => ({
  geocodePosition: async () => [],
  geocodeAddress: async () => [],
}));
