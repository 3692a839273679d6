import type { ModuleTable } from './modules';

const PLACE = { street: 'Vasagatan', streetNumber: '12', postalCode: '411 24', city: 'Göteborg', country: 'Sweden' };

/** Follows expo-location: ios/Geocoder.swift, which gives no address in one line. */
export const location: ModuleTable = {
  ExpoLocation: () => ({ reverseGeocodeAsync: async () => [{ ...PLACE, isoCountryCode: 'SE' }] }),
};
