import { log, logError } from '../foundation/log';
import { t } from '../localization/translations';
import { logRequestGeocoding } from '../telemetry/events';
import { GeoCoding, type GeocodeResult } from './geoCoding';

// A latitude or longitude of 0 is what phones and forms give for a missing one, and counts as missing.

type Degrees = number | null | undefined;

/**
 * The short address that stands for a trip's place until a saved location is chosen. Fails without a coordinate; gives
 * nothing when the look-up went wrong.
 */
export async function getLocationPlaceholder(latitude: Degrees, longitude: Degrees): Promise<string | undefined> {
  const position = getPosition(latitude, longitude, t('locations.unknown_location'));
  try {
    const place = await findPlace(position, 'get_placeholder');
    if (!place) {
      return t('locations.unknown_location');
    }
    if (place.formattedAddress) {
      // The last part is the country.
      const parts = place.formattedAddress.split(',').slice(0, -1);
      return parts.map((part) => part.trim()).join(', ');
    }
    return `${place.streetName || place.feature || ''}, ${place.locality ?? ''}`;
  } catch (error) {
    logError(error, 'geo#getLocationPlaceholder');
    return undefined;
  }
}

/** The address at which a trip is split; fails and gives nothing as `getLocationPlaceholder` does. */
export async function getSplitPointAddress(latitude: Degrees, longitude: Degrees): Promise<string | undefined> {
  const position = getPosition(latitude, longitude, t('locations.unknown_location'));
  try {
    const place = await findPlace(position, 'get_split_point_address');
    if (!place) {
      return t('locations.unknown_location');
    }
    const { streetName, streetNumber } = place;
    if (streetName) {
      return streetNumber ? `${streetName} ${streetNumber}` : streetName;
    }
    return place.feature || place.locality || '';
  } catch (error) {
    logError(error, 'geo#getSplitPointAddress');
    return undefined;
  }
}

/** The two-letter code, empty when the place has none. Fails when there is no place. */
export async function getCountryIdFromCoordWithGeocoding(latitude: Degrees, longitude: Degrees): Promise<string> {
  const position = getPosition(latitude, longitude, t('locations.unknown_location'));
  try {
    const place = await findPlace(position, 'country_id_from_coord');
    if (!place) {
      throw new Error(t('locations.unknown_location'));
    }
    return place.countryCode ?? '';
  } catch (error) {
    logError(error, 'geo#getCountryIdFromCoordWithGeocoding');
    throw error;
  }
}

/** `country` is a code or a name. An address whose street is not known is taken for its town. */
export async function geocodeAddress(
  address: string,
  zipcity: string,
  country: string,
): Promise<GeocodeResult | undefined> {
  try {
    logRequestGeocoding('address', 'geocode_address');
    return await GeoCoding.geocodeAddress([address, zipcity, country].join(','), 'geocode_address');
  } catch (error) {
    log('geocodeAddress - Error', error);
    throw error;
  }
}

export async function getLocationFromCoordinate(
  latitude: Degrees,
  longitude: Degrees,
): Promise<GeocodeResult | undefined> {
  return findPlace(
    getPosition(latitude, longitude, 'Missing value for argument lat or lng'),
    'get_location_from_coordinate',
  );
}

function getPosition(latitude: Degrees, longitude: Degrees, messageWithout: string): { lat: number; lng: number } {
  if (!latitude || !longitude) {
    throw new Error(messageWithout);
  }
  return { lat: latitude, lng: longitude };
}

function findPlace(position: { lat: number; lng: number }, context: string): Promise<GeocodeResult | undefined> {
  logRequestGeocoding('position', context);
  return GeoCoding.geocodePosition(position, context);
}
