import type { UserRecord } from '../database/schemas/user';
import {
  getMapRegionFromCoordinateAndBoundingRadius,
  getMapRegionFromCountryId,
  type MapRegion,
} from '../domain/mapRegions';
import { getInitialMapPinPositionFromLocationInput } from '../domain/placeLookup';
import { logError } from '../foundation/log';
import type { LocationFormState } from './locationFormState';

type MapUser = Pick<UserRecord, 'boundsCenterLat' | 'boundsCenterLon' | 'boundsRadiusKm'>;

/** What the map shows around a point, in kilometres. */
const RADIUS_KM = 5.55;

/** Where the map opens: at the place as far as it is known, else where the person usually is, else at their country. */
export async function calculateInitialMapPoint(
  user: MapUser | undefined,
  { address, zipcity, country, countryName, coords }: LocationFormState,
): Promise<MapRegion | undefined> {
  const { boundsCenterLat, boundsCenterLon, boundsRadiusKm } = user ?? {};
  if (!address && !coords && boundsCenterLat && boundsCenterLon) {
    return getMapRegionFromCoordinateAndBoundingRadius(boundsCenterLat, boundsCenterLon, boundsRadiusKm || RADIUS_KM);
  }
  if (address || zipcity || coords) {
    try {
      const place = await getInitialMapPinPositionFromLocationInput(address, zipcity, coords, country && countryName);
      if (place) {
        return getMapRegionFromCoordinateAndBoundingRadius(place.lat, place.lon, RADIUS_KM);
      }
    } catch (error) {
      logError(error, 'calculateInitialMapPoint');
    }
  }
  return getMapRegionFromCountryId(country);
}
