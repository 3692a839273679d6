import type { Coordinate } from '../domain/coordinates';
import { geocodeAddress } from '../domain/placeLookup';
import { logError } from '../foundation/log';
import type { LocationFormState } from './locationFormState';

/** What else is known of a place holds only for the address with which the form began. */
export const isSameAddress = ({ address, zipcity, country }: LocationFormState, initial: LocationFormState): boolean =>
  address === initial.address && zipcity === initial.zipcity && (!initial.country || country === initial.country);

/** An address that was typed anew no longer stands where the former one did, and is looked up. */
export async function findPosition(
  formState: LocationFormState,
  initial: LocationFormState,
): Promise<Coordinate | undefined> {
  const { address = '', zipcity = '', country, countryName, coords, isPinPosition } = formState;
  if (coords && (isPinPosition || isSameAddress(formState, initial))) {
    return coords;
  }
  try {
    const found = await geocodeAddress(address, zipcity, country ? countryName : '');
    // A zero is what a place without a position has.
    return found?.lat && found.lon ? found : undefined;
  } catch (error) {
    logError(error, 'locationPosition # findPosition');
    return undefined;
  }
}
