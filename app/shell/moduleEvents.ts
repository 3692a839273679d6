import { deviceAddedOrRemoved, organisationArchived, vehicleArchived } from '../autotracking/autoTrackingSwitch';
import { getUser } from '../database/user';
import { logDeviceMemoryUsage } from '../diagnostics/metaData';
import { reviewTypes } from '../domain/reviewStatus';
import { AppStateName, currentAppState } from '../foundation/appState';
import { isE2E } from '../foundation/e2e';
import type { EventEmitter } from '../foundation/eventEmitter';
import { logError } from '../foundation/log';
import { isBrowser } from '../foundation/platformFacts';
import { closeRoute, isCurrentRoute, navigateReset, navigationRef } from '../navigation/navigation';
import { RouteNames } from '../navigation/routeNames';
import { navigateToHomeTab } from '../navigation/tabs';
import { navigateToTripListDetail, showTrackingView } from '../navigation/tripNavigation';
import { setUser } from '../store/authActions';
import type { Dispatch } from '../store/dispatch';
import { setLocalizationOptions } from '../store/localizationOptions';
import { setCurrentVehicle } from '../store/periodActions';
import { setMostRecentTrip } from '../store/syncActions';
import type { SyncModuleEvents } from '../sync/syncEvents';
import { SyncModule } from '../sync/syncModule';
import { TrackingModuleEvents } from '../tracking/trackingModuleEvents';
import { showGPSAlert } from '../ui/alerts';
import { leadWhenFree } from '../ui/openWhenFree';

type Handlers<Events> = { [Name in keyof Events]?: (payload: Events[Name]) => void };
type TrackingEvents = typeof TrackingModuleEvents extends EventEmitter<infer Events> ? Events : never;

/** They lead to what the recording is about. */
const LEADING_HANDLERS: Handlers<TrackingEvents> = {
  tripStarted() {
    leadWhenFree(showRecording);
    logDeviceMemoryUsage('startTracking');
  },
  tripResumed() {
    if (currentAppState() === AppStateName.ACTIVE) {
      leadWhenFree(showRecording);
    }
  },
  tripEnded(trip) {
    // A trip that was opened counts as reviewed.
    const isUnseen = trip?.reviewStatus === reviewTypes.FOR_REVIEW && !isLookedAt();
    leadWhenFree(() => (trip && !isUnseen ? navigateToTripListDetail(trip.id) : leaveRecording()));
    if (trip) {
      logDeviceMemoryUsage('stopTracking');
    }
  },
  gpsError(code) {
    leadWhenFree(leaveRecording);
    showGPSAlert(code);
  },
};

/** A browser, which has to show the app while it records, lies in the car. */
const isLookedAt = () => !isBrowser() && currentAppState() === AppStateName.ACTIVE;

function showRecording(): void {
  if (!isCurrentRoute(RouteNames.Tracking)) {
    showTrackingView();
  }
}

/** Who has gone elsewhere stays there. */
function leaveRecording(): void {
  if (isCurrentRoute(RouteNames.Tracking)) {
    navigateToHomeTab();
  } else {
    closeRoute(({ name }) => name === RouteNames.Tracking);
  }
}

/** Shows on the screens what the recording and the sync report. Gives the function that ends it. */
export function listenToModules(dispatch: Dispatch): () => void {
  const stopTracking = listen<TrackingEvents>(TrackingModuleEvents, {
    // The tracking scenarios stay on their own screen.
    ...(!isE2E() && LEADING_HANDLERS),
    setLocalizationOptions: ({ id }) => dispatch(setLocalizationOptions(id)),
    setMostRecentTrip: (tripId) => dispatch(setMostRecentTrip(tripId)),
  });
  const stopSync = listen<SyncModuleEvents>(SyncModule, {
    doLogout: logOut,
    userUpdate() {
      dispatch(setUser(getUser()));
      // A person who moves to another country takes the vehicle along.
      dispatch((_, getState) => dispatch(setLocalizationOptions(getState().selection.currentVehicleId)));
    },
    deviceUpdate() {
      deviceAddedOrRemoved('sync_module -> device_update', true).catch((error) =>
        logError(error, 'moduleEvents # deviceUpdate'),
      );
    },
    setCurrentVehicle: (vehicleId) => dispatch(setCurrentVehicle(vehicleId)),
    vehicleDeletedOrArchived: vehicleArchived,
    organisationDeletedOrArchived: organisationArchived,
  });
  return () => {
    stopTracking();
    stopSync();
  };
}

/** The launch would lead on to the tabs, whatever is open by then. */
function logOut(): void {
  if (!isCurrentRoute(RouteNames.Launch)) {
    navigateReset(RouteNames.Logout);
    return;
  }
  const stopWaiting = navigationRef.addListener('state', () => {
    if (!isCurrentRoute(RouteNames.Launch)) {
      stopWaiting();
      navigateReset(RouteNames.Logout);
    }
  });
}

function listen<Events extends object>(emitter: EventEmitter<Events>, handlers: Handlers<Events>): () => void {
  const names = Object.keys(handlers) as (keyof Events)[];
  for (const name of names) {
    emitter.addListener(name, handlers[name] as (payload: Events[typeof name]) => void);
  }
  return () => {
    for (const name of names) {
      emitter.removeListener(name, handlers[name] as (payload: Events[typeof name]) => void);
    }
  };
}
