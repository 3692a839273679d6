import type { TripRecord } from '../database/schemas/trip';
import { splitTripPlaceholders } from '../domain/placeholderLines';
import { getTrip } from '../domain/tripQueries';
import {
  closeRoute,
  getCurrentRoute,
  getCurrentRouteName,
  isCurrentRoute,
  logNavigationEvent,
  navigate,
  navigateBack,
  navigationRef,
  type RouteParams,
} from './navigation';
import { type RouteName, RouteNames, RouteNamesOfForms } from './routeNames';
import { openTab, resetToTab, TabIndex, tabSelect } from './tabs';

/** Opens the trip over whatever is shown. */
export function navigateToTripDetail(tripId?: string, context?: string): void {
  if (tripId) {
    navigate(RouteNames.TripModalNavigator, { screen: RouteNames.TripModal, params: { tripId, context } });
  }
}

/** Leaves those of another trip open. */
export const closeTripDetail = (tripId: string): void =>
  closeRoute(({ name, state }) => {
    const params = state?.routes[0]?.params as { tripId?: string } | undefined;
    return name === RouteNames.TripModalNavigator && params?.tripId === tripId;
  });

/** The list scrolls to the trip. */
export function navigateToTripList(tripId?: string): void {
  logNavigationEvent(RouteNames.TripList);
  showTripList(tripId);
}

/** Opens the trip over the list of trips. */
export function navigateToTripListDetail(tripId?: string, context?: string): void {
  if (tripId) {
    showTripList(tripId);
    navigateToTripDetail(tripId, context);
  }
}

const ENTERED = 'entered';

/** Opens a trip that was just entered by hand. */
export const navigateToEnteredTrip = (tripId: string): void => navigateToTripListDetail(tripId, ENTERED);

/** Its day and its note are still missing: another trip in its place would get them. */
export const isEnteredTripOpen = (): boolean =>
  (getCurrentRoute()?.params as { context?: string } | undefined)?.context === ENTERED;

/**
 * For a trip that a notification or a link names. Another device may have deleted it since: then only the list opens. A
 * form that is half filled in stays below.
 */
export function followToTrip(tripId?: string): void {
  const trip = getTrip(tripId);
  const id = trip?.deletedAt ? undefined : trip?.id;
  if (isCurrentRoute(RouteNames.TripModal)) {
    // The form may lie below the trip that was followed to before.
    navigateBack();
  }
  if (!RouteNamesOfForms.includes(getCurrentRouteName() ?? '')) {
    navigateToTripList(id);
  }
  navigateToTripDetail(id);
}

function showTripList(targetTripId?: string): void {
  resetToTab(TabIndex.tripList, [{ name: RouteNames.TripList, params: { targetTripId } }]);
}

/** The trips that wait for a review. */
export const showTripInbox = (): void => tabSelect(RouteNames.HomeNavigator, { screen: RouteNames.Home, params: {} });

/** The running trip, over the list of trips. */
export function showTrackingView(params: RouteParams = {}): void {
  openTab(RouteNames.TripListNavigator);
  if (navigationRef.isReady()) {
    logNavigationEvent(RouteNames.Tabs);
  }
  navigate(RouteNames.Tracking, { params });
}

/** Over the trip that is shown, unless `routeName` tells of another list of locations. */
export function navigateToTripModalLocationSelect(
  trip: TripRecord,
  isStart: boolean,
  location?: object,
  routeName: RouteName = RouteNames.TripModalLocationSelect,
): void {
  const { start, stop } = splitTripPlaceholders(trip);
  const { address, zipcity } = isStart ? start : stop;
  navigate(routeName, {
    params: {
      tripId: trip.id,
      location,
      isStart,
      tripIsActive: routeName === RouteNames.TrackingLocationSelect,
      placeholderAddress: address,
      placeholderZipCity: zipcity,
    },
  });
}

const LOCATION_CREATE_ROUTES: Partial<Record<string, RouteName>> = {
  [RouteNames.TrackingLocationSelect]: RouteNames.TrackingLocationCreate,
  [RouteNames.HomeInboxLocationSelect]: RouteNames.HomeInboxLocationCreate,
  [RouteNames.TripModalLocationSelect]: RouteNames.TripModalLocationCreate,
  [RouteNames.ManualTripStart]: RouteNames.ManualTripCreateLocationStart,
  [RouteNames.ManualTripStop]: RouteNames.ManualTripCreateLocationStop,
};

/** Where a new location is entered, for the list of locations that is shown. */
export const getLocationCreateRouteName = (): RouteName =>
  LOCATION_CREATE_ROUTES[getCurrentRouteName() ?? ''] ?? RouteNames.TripModalLocationCreate;

export interface TripExtensionParams extends RouteParams {
  extensionSuggestions: unknown;
  tripId: string;
  isStart: boolean;
  position: unknown;
  locationId?: string;
  createLocationData?: unknown;
}

export function showTripExtensionView(params: TripExtensionParams): void {
  const isInInbox =
    isCurrentRoute(RouteNames.HomeInboxLocationSelect) || isCurrentRoute(RouteNames.HomeInboxLocationCreate);
  navigate(isInInbox ? RouteNames.HomeInboxExtensionSelect : RouteNames.TripModalExtensionSelect, { params });
}

export function showTripExtensionListView(params: TripExtensionParams): void {
  const isInInbox = isCurrentRoute(RouteNames.HomeInboxExtensionSelect);
  navigate(isInInbox ? RouteNames.HomeInboxExtensionSelectList : RouteNames.TripModalExtensionSelectList, { params });
}
