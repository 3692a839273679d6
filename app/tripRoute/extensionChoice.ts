import type { Coordinate, LatLng } from '../domain/coordinates';
import { getDistanceBetweenCoords, isDistanceWithinSaveLocationThreshold } from '../domain/distances';
import { getFormattedDistance } from '../domain/distanceTexts';
import { getConvertedDistance } from '../domain/distanceUnits';
import { getPolylineFromEncoded } from '../domain/encodedPolylines';
import { isEstimatedRoute } from '../domain/estimatedRoute';
import { getLocation } from '../domain/savedLocations';
import { getTrip, getTripDistanceUnit } from '../domain/tripQueries';
import { createCustomLocationForTrip } from '../edits/locationEdits';
import { isRoughPin, moveRoughPin } from '../edits/roughPins';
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

/** Where the trip was recorded, and how far from there the place lies, in the trip's unit. */
function measureGap({ tripId, isStart, position }: TripExtensionParams) {
  const trip = getTrip(tripId);
  if (!position || !trip || !isTripWithStartAndStopCoordinates(trip)) {
    return undefined;
  }
  const [lat, lon] = isStart ? [trip.startLat, trip.startLon] : [trip.stopLat, trip.stopLon];
  const end = { lat: lat as number, lon: lon as number };
  const unit = getTripDistanceUnit(tripId);
  const distance = getConvertedDistance(getDistanceBetweenCoords(end, position) / 1000, unit, false);
  return { trip, end, unit, isNear: isDistanceWithinSaveLocationThreshold(distance, unit) };
}

/** Whether the place moves to the trip's end when that gets the place alone. */
export function canMovePin(params: TripExtensionParams): boolean {
  const { locationId, createLocationData } = params;
  const place = locationId ? getLocation(locationId) : createLocationData;
  return place !== undefined && measureGap(params)?.isNear === true && isRoughPin(place);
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
  const { tripId, isStart } = params;
  const gap = measureGap(params);
  if (!gap) {
    return undefined;
  }
  const { trip, end, unit, isNear } = gap;
  if (!isNear) {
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
    moveRoughPin(locationId, end);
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
