import type { Coordinate } from '../domain/coordinates';
import { getDistanceBetweenCoords } from '../domain/distances';
import type { GeocodeResult } from '../domain/geoCoding';
import { convertGoogleResultToLocationData } from '../domain/locationData';
import { geocodeAddress, getLocationFromCoordinate } from '../domain/placeLookup';
import { isLocationWithinAllowedDistance } from '../domain/savedLocations';
import type { LocationFormState } from './locationFormState';

/** So far, in metres, an address may lie from the middle of its street, or of its town. */
const REACHES = { house: 0, street: 1000, town: 30_000 };

/** What else is known of a place holds only for the address with which the form began. */
export const isSameAddress = ({ address, zipcity, country }: LocationFormState, initial: LocationFormState): boolean =>
  address === initial.address && zipcity === initial.zipcity && (!initial.country || country === initial.country);

/** Whether at most the house number or the postal code was corrected. */
export const isSameStreet = (formState: LocationFormState, initial: LocationFormState): boolean =>
  getNames(formState) === getNames(initial);

/** Short words belong to house numbers and postal codes, as in "12 B" and "1012 AB". "5th" is a street. */
const getNames = ({ address = '', zipcity = '' }: LocationFormState) =>
  `${address} ${zipcity}`
    .toLowerCase()
    .split(/[\s,]+/)
    .filter((word) => (word.length > 2 && !/\d/.test(word)) || /^\d+(st|nd|rd|th)$/.test(word))
    .join(' ');

/**
 * Where the place of a form is. An address that was typed anew no longer stands where the former one did, and is looked
 * up. Nothing where only its street or its town is known: the middle of that is no address, so that the person has to show
 * the place on the map. `recordedEnd` is where a trip began or ended.
 */
export async function findPosition(
  formState: LocationFormState,
  initial: LocationFormState,
  recordedEnd?: Coordinate,
): Promise<Coordinate | undefined> {
  const { coords, isPinPosition } = formState;
  if (coords && (isPinPosition || isSameAddress(formState, initial))) {
    return coords;
  }
  const known = recordedEnd ?? (isSameStreet(formState, initial) ? initial.coords : undefined);
  const found = await locateAddress(formState, known);
  return found?.kind === 'house' ? found.position : undefined;
}

interface FoundAddress {
  position: Coordinate;
  /** What is known: of a street or a town the position is the middle. */
  kind: keyof typeof REACHES;
  town?: string;
}

/** Looks an address up. Where the map doesn't know the house, a `known` position tells it better, if it is near. */
export async function locateAddress(
  { address = '', zipcity = '', country, countryName }: LocationFormState,
  known?: Coordinate,
): Promise<FoundAddress | undefined> {
  const place = await geocodeAddress(address, zipcity, country ? countryName : '');
  const { lat, lng } = place?.position ?? {};
  // A zero is what a place without a position has.
  if (!place || !lat || !lng) {
    return known && { position: known, kind: 'house' };
  }
  const position = { lat, lon: lng };
  const kind = place.streetNumber ? 'house' : place.streetName ? 'street' : 'town';
  const found: FoundAddress = { position, kind, town: place.locality };
  return known && isInReach(known, found) ? { position: known, kind: 'house' } : found;
}

/** Whether the address may be there. */
export const isInReach = (position: Coordinate, found: FoundAddress): boolean =>
  getDistanceBetweenCoords(position, found.position) < REACHES[found.kind];

/**
 * Whether the address of a form still holds when its pin moves to a position at which the map found `place`: unless that is
 * another street or house, or a town far away. `isTyped` says that it was entered just now.
 */
export async function isAddressKept(
  formState: LocationFormState,
  isTyped: boolean,
  position: Coordinate,
  place: GeocodeResult,
): Promise<boolean> {
  const { address = '', zipcity = '', formattedAddress, coords } = formState;
  if (!address.trim()) {
    return false;
  }
  const former = coords && (await getLocationFromCoordinate(coords.lat, coords.lon));
  if (place.streetName) {
    const isSameHouse = former?.streetName === place.streetName && former.streetNumber === place.streetNumber;
    return isSameHouse || isAtHouse(address, place);
  }
  // The name of a district or town that the map gave for the former position goes with it.
  const isFromMap = former ? convertGoogleResultToLocationData(former).address === address : Boolean(formattedAddress);
  if (isFromMap && !isTyped && !/\d/.test(address)) {
    return false;
  }
  const found = zipcity.trim() ? await locateAddress(formState, position) : undefined;
  return !zipcity.trim() || (found !== undefined && isLocationWithinAllowedDistance(position, found.position));
}

/** Whether an address names the street of a place, and not another house than the map knows there. */
function isAtHouse(address: string, { streetName = '', streetNumber }: GeocodeResult): boolean {
  const [text, street] = [address.toLowerCase(), streetName.toLowerCase()];
  const number = text.replace(street, '').replace(/[\s,]/g, '');
  return text.includes(street) && (!streetNumber || number === streetNumber.toLowerCase().replace(/\s/g, ''));
}
