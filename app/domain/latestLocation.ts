import { TripDAO } from '../database/userDatabase';
import type { Coordinate } from './coordinates';
import { getMapRegionFromCountryId } from './mapRegions';

/** Where the user is likely to be: at the end of the latest trip, or at least in their country. */
export function getMyLatestMeaningfulLocation(countryId?: string | null): Coordinate | undefined {
  const trip = TripDAO().getAllActive().sorted('startAt', true)[0];
  if (trip?.stopLat && trip.stopLon) {
    return { lat: trip.stopLat, lon: trip.stopLon };
  }
  const region = getMapRegionFromCountryId(countryId);
  return region && { lat: region.latitude, lon: region.longitude };
}
