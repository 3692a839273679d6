import type { Coordinate } from '../domain/coordinates';
import { geocodeAddress, getLocationFromCoordinate } from '../domain/placeLookup';
import { logError } from '../foundation/log';
import type { LocationFormState } from './locationFormState';

/** What else is known of a place holds only for the address with which the form began. */
export const isSameAddress = ({ address, zipcity, country }: LocationFormState, initial: LocationFormState): boolean =>
  address === initial.address && zipcity === initial.zipcity && (!initial.country || country === initial.country);

/**
 * An address that was typed anew no longer stands where the former one did, and is looked up. The answer is "town" where
 * only its town is known: its middle is no address, so that the person has to show the place on the map. `recordedEnd`,
 * where a trip began or ended, tells the place better if it lies in that town.
 */
export async function findPosition(
  formState: LocationFormState,
  initial: LocationFormState,
  recordedEnd?: Coordinate,
): Promise<Coordinate | 'town' | undefined> {
  const { address = '', zipcity = '', country, countryName, coords, isPinPosition } = formState;
  if (coords && (isPinPosition || isSameAddress(formState, initial))) {
    return coords;
  }
  try {
    const found = await geocodeAddress(address, zipcity, country ? countryName : '');
    const { lat, lng } = found?.position ?? {};
    // A zero is what a place without a position has.
    if (!found || !lat || !lng) {
      return undefined;
    }
    if (found.streetName) {
      return { lat, lon: lng };
    }
    const here = recordedEnd && (await getLocationFromCoordinate(recordedEnd.lat, recordedEnd.lon));
    return here?.locality && here.locality === found.locality ? recordedEnd : 'town';
  } catch (error) {
    logError(error, 'locationPosition # findPosition');
    return undefined;
  }
}
