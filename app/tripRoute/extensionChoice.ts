import type { Coordinate, LatLng } from '../domain/coordinates';
import { getDistanceBetweenCoords, isDistanceWithinSaveLocationThreshold } from '../domain/distances';
import { getFormattedDistance } from '../domain/distanceTexts';
import { getConvertedDistance } from '../domain/distanceUnits';
import { getPolylineFromEncoded } from '../domain/encodedPolylines';
import { isEstimatedRoute } from '../domain/estimatedRoute';
import { getTrip, getTripDistanceUnit } from '../domain/tripQueries';
import { createCustomLocationForTrip } from '../edits/locationEdits';
import { saveTripLocation } from '../edits/tripEdits';
import { applyExtension, isExtended, removeExistingTripExtension } from '../edits/tripExtension';
import {
  type ExtensionSuggestion,
  type ExtensionSuggestions,
  getPolylineCoordinates,
  type LocationAttributes,
} from '../edits/tripExtensionOperations';
import { getConfig } from '../foundation/config';
import { isTripWithStartAndStopCoordinates } from '../foundation/typeGuards';
import { t } from '../localization/translations';
import { alerts } from '../platform/alerts';

/** With what the screens of places open those on which a trip is extended. */
export interface TripExtensionParams {
  extensionSuggestions: ExtensionSuggestions;
  tripId: string;
  isStart: boolean;
  /** Of the new place. */
  position: Coordinate | undefined;
  /** A saved location, or what is needed to make it. */
  locationId?: string;
  createLocationData?: LocationAttributes;
}

export interface ExtensionScreenProps {
  /** The trip, or the inbox, lies at the bottom of the stack. */
  navigation: { popToTop(): void };
  route: { params: TripExtensionParams };
}

/** A line on the map, with its length as a text. */
export interface RouteDrawing {
  coordinates: readonly LatLng[];
  distanceFormatted: string;
}

export const getExtensionRoute = ({ polyline, distanceFormatted }: ExtensionSuggestion): RouteDrawing => ({
  coordinates: getPolylineFromEncoded(polyline),
  distanceFormatted,
});

/** The name of a way, or of several, and whether their distances are estimates. */
export const getExtensionTitle = (name: string, suggestion: ExtensionSuggestion): string =>
  isEstimatedRoute(suggestion, suggestion.distanceUnit) ? `${name} · ${t('trips.estimated_distance')}` : name;

export function getBaseRoute({
  extensionSuggestions: { base, distanceUnit },
}: Pick<TripExtensionParams, 'extensionSuggestions'>): RouteDrawing {
  return {
    coordinates: getPolylineCoordinates(base.routeCoordinates.edges),
    distanceFormatted: getFormattedDistance(base.distance / 1000, distanceUnit),
  };
}

/** Calls `leave` once the trip has the way and the place. Until then both can be tried again. */
export async function selectExtension(
  params: TripExtensionParams,
  suggestion: ExtensionSuggestion,
  leave: () => void,
): Promise<void> {
  const { tripId, isStart, position, locationId, createLocationData } = params;
  const { coordinates } = getExtensionRoute(suggestion);
  if (
    position &&
    coordinates.length > 0 &&
    (await applyExtension(tripId, isStart, coordinates, locationId, createLocationData, suggestion))
  ) {
    leave();
  }
}

/**
 * Gives the trip's end the place alone. One that is too far from the recorded end needs the way, too: an alert says so, and
 * the person can still choose it. Calls `leave` when it is done. Tells whether the place was near enough; nothing when
 * that cannot be known.
 */
export async function saveWithoutExtension(
  params: TripExtensionParams,
  leave: () => void,
): Promise<boolean | undefined> {
  const { tripId, isStart, position } = params;
  const trip = getTrip(tripId);
  if (!position || !trip || !isTripWithStartAndStopCoordinates(trip)) {
    return undefined;
  }
  const [lat, lon] = isStart ? [trip.startLat, trip.startLon] : [trip.stopLat, trip.stopLon];
  const kilometers = getDistanceBetweenCoords({ lat: lat as number, lon: lon as number }, position) / 1000;
  const unit = getTripDistanceUnit(tripId);
  const distance = getConvertedDistance(kilometers, unit, false);
  if (!isDistanceWithinSaveLocationThreshold(distance, unit)) {
    alerts().show(
      t('trips.extension.alert_range_failure_title'),
      t('trips.extension.alert_range_failure_text', { distance: getMaxDistance(unit) }),
    );
    return false;
  }
  // The way to a former place must not stay when the place goes.
  if (isExtended(trip, isStart) && !(await removeExistingTripExtension(tripId, isStart))) {
    return true;
  }
  const locationId = params.locationId ?? (await saveNewLocation(params.createLocationData));
  if (locationId) {
    saveTripLocation(tripId, isStart, locationId);
    leave();
  }
  return true;
}

async function saveNewLocation(data: LocationAttributes | undefined): Promise<string | undefined> {
  if (!data) {
    return undefined;
  }
  const { lat, lon, ...values } = data;
  const coords = typeof lat === 'number' && typeof lon === 'number' ? { lat, lon } : undefined;
  return createCustomLocationForTrip({ ...values, coords });
}

/** How far a place may lie from the recorded end. */
export function getMaxDistance(unit: string): string {
  const kilometers = getConfig().TRIP_NOT_EXTENDED_SAVE_LOCATION;
  return unit === 'mi'
    ? getFormattedDistance(getConvertedDistance(kilometers, unit, false), unit, 2)
    : `${kilometers} ${unit}`;
}
