import type { UserRecord } from '../database/schemas/user';
import type { LatLng } from '../domain/coordinates';
import {
  getMapRegionFromCoordinateAndBoundingRadius,
  getMapRegionFromCountryId,
  type MapRegion,
} from '../domain/mapRegions';
import { getInitialMapPinPositionFromLocationInput } from '../domain/placeLookup';
import { logError } from '../foundation/log';
import { getCurrentPosition } from '../locationSdk/geoLib';
import { getLocationPermissionString } from '../permissions/permissions';
import type { LocationFormState } from './locationFormState';

type MapUser = Pick<UserRecord, 'boundsCenterLat' | 'boundsCenterLon' | 'boundsRadiusKm'>;

/** What the map shows around a point, in kilometres. */
const RADIUS_KM = 5.55;

/** Who waits longer for the phone's position sees the map without it. */
const POSITION_SECONDS = 3;
const POSITION_MAX_AGE_MILLIS = 5 * 60_000;

/**
 * Where the map opens: at the place as far as it is known, else where the person is, if the app may know that already,
 * else where they usually are, else at their country.
 */
export async function calculateInitialMapPoint(
  user: MapUser | undefined,
  { address, zipcity, country, countryName, coords }: LocationFormState,
): Promise<MapRegion | undefined> {
  if (!address && !zipcity && !coords) {
    const here = await findOwnPosition();
    if (here) {
      return getMapRegionFromCoordinateAndBoundingRadius(here.latitude, here.longitude, RADIUS_KM);
    }
  }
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

async function findOwnPosition(): Promise<LatLng | undefined> {
  if (!['always', 'when in use'].includes(await getLocationPermissionString())) {
    return undefined;
  }
  return new Promise((resolve) =>
    getCurrentPosition(
      { timeout: POSITION_SECONDS, maximumAge: POSITION_MAX_AGE_MILLIS },
      ({ coords }) => resolve(coords),
      () => resolve(undefined),
    ),
  );
}
