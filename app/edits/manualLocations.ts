import { saveChanges } from '../database/changeLog';
import { LOCATION_SCHEMA_NAME } from '../database/schemas/schemaNames';
import { LocationDAO, writeTogether } from '../database/userDatabase';
import { type Coordinate, isValidCoordinate } from '../domain/coordinates';
import { geocodeAddress, getCountryIdFromCoordWithGeocoding } from '../domain/placeLookup';
import { logError } from '../foundation/log';
import { notify } from '../foundation/logUtil';
import { createUuid } from '../platform/uuid';
import { trySyncWhenIdle } from '../sync/syncUtils';
import { logCRUDEvent } from '../telemetry/analytics';
import { CREATE } from '../telemetry/eventNames';
import type { LocationValues } from './saveOperations';

/** What the form of a new location holds. */
export interface LocationFormState {
  coords?: Coordinate | null;
  name?: string;
  address?: string;
  /** Postal code and town. */
  zipcityStr?: string;
  countryId?: string;
  formattedAddress?: string;
  /** The suggested place that was chosen, and who suggested it. */
  sourceId?: string;
  source?: string;
}

type CustomLocation = Omit<LocationValues, 'coords' | 'countryId'> & {
  coords?: Coordinate | null;
  countryId?: string | null;
};

/**
 * Gives the id of the new location, or nothing when the address or its position is missing. Fails when the country is
 * missing as well and cannot be found.
 */
export async function createCustomLocationForTrip(values: CustomLocation): Promise<string | undefined> {
  const { coords, address, postalDistrictString, countryId, isPinPosition = false, ...others } = values;
  if (!address || !postalDistrictString || !isValidCoordinate(coords)) {
    return undefined;
  }
  const country = countryId || (await getCountryIdFromCoordWithGeocoding(coords.lat, coords.lon));
  const id = createUuid();
  writeTogether(() => {
    LocationDAO().update({
      ...others,
      id,
      address,
      postalDistrictString,
      countryId: country,
      lat: coords.lat,
      lon: coords.lon,
      isPinPosition,
    });
    saveChanges(LOCATION_SCHEMA_NAME, id);
  });
  logCRUDEvent('location', CREATE, id);
  return id;
}

/** Nothing is saved, and no id given, when the address cannot be found. A failure reaches the caller. */
export async function saveManualLocation(form: LocationFormState, isPinPosition: boolean): Promise<string | undefined> {
  const { coords, address = '', zipcityStr = '', countryId = '' } = form;
  try {
    const id = await createCustomLocationForTrip({
      name: form.name,
      coords: isValidCoordinate(coords) ? coords : await geocodeAddress(address, zipcityStr, countryId),
      address,
      postalDistrictString: zipcityStr,
      countryId,
      isPinPosition,
      formattedAddress: form.formattedAddress,
      sourceDataId: form.sourceId,
      dataSource: form.source,
    });
    await trySyncWhenIdle();
    return id;
  } catch (error) {
    logError(error, 'manualTripUtils # saveManualLocation');
    // Where the person goes stays out of the report.
    notify(error, { hasCoords: Boolean(coords), countryId, isPinPosition });
    throw error;
  }
}
