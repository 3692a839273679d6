import { devicesChanged, organisationArchived, vehicleArchived } from '../autotracking/autoTrackingSwitch';
import { tellOfLostPermissions } from '../autotracking/monitoringStart';
import { getUser } from '../database/user';
import { logDeviceMemoryUsage } from '../diagnostics/metaData';
import { reviewTypes } from '../domain/reviewStatus';
import { AppStateName, currentAppState } from '../foundation/appState';
import { isE2E } from '../foundation/e2e';
import type { EventEmitter } from '../foundation/eventEmitter';
import { logError } from '../foundation/log';
import { isBrowser } from '../foundation/platformFacts';
import { t } from '../localization/translations';
import { closeRoute, isCurrentRoute, navigateReplaceAll, navigateReset } from '../navigation/navigation';
import { RouteNames } from '../navigation/routeNames';
import { navigateToHomeTab } from '../navigation/tabs';
import { navigateToTripListDetail, showTrackingView } from '../navigation/tripNavigation';
import { alerts } from '../platform/alerts';
import { processState } from '../platform/processState';
import { GraphqlEvents } from '../requests/graphqlClient';
import { setUser } from '../store/authActions';
import type { Dispatch } from '../store/dispatch';
import { setLocalizationOptions } from '../store/localizationOptions';
import { setCurrentVehicle } from '../store/periodActions';
import { setMostRecentTrip } from '../store/syncActions';
import type { SyncModuleEvents } from '../sync/syncEvents';
import { SyncModule } from '../sync/syncModule';
import { trySync } from '../sync/syncUtils';
import { TrackingModuleEvents } from '../tracking/trackingModuleEvents';
import { isOnStandby } from '../trackingState/standby';
import { TrackingFlow } from '../trackingState/trackingFlow';
import { showGPSAlert } from '../ui/alerts';
import { leadWhenFree, openWhenFree } from '../ui/openWhenFree';

type Handlers<Events> = { [Name in keyof Events]?: (payload: Events[Name]) => void };
type TrackingEvents = typeof TrackingModuleEvents extends EventEmitter<infer Events> ? Events : never;

const memory = processState(() => ({ isAskingToSignIn: false, hasToldOfSize: false }));

/** They lead to what the recording is about. */
const LEADING_HANDLERS: Handlers<TrackingEvents> = {
  tripStarted() {
    leadWhenFree(showRecording);
    logDeviceMemoryUsage('startTracking');
  },
  tripResumed: showRecordingIfActive,
  tripValidated: showRecordingIfActive,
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

function showRecordingIfActive(): void {
  if (currentAppState() === AppStateName.ACTIVE) {
    leadWhenFree(showRecording);
  }
}

/** While the phone only hears a parked car, its person came for something else. */
function showRecording(): void {
  if (!isOnStandby() && !isCurrentRoute(RouteNames.Tracking)) {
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
    syncCompleted: tellOfLostPermissions,
    doLogout: onSessionOver,
    tooLarge: () => openWhenFree('tooLarge', tellOfSize),
    accountDeleted: onAccountDeleted,
    userUpdate() {
      dispatch(setUser(getUser()));
      // A person who moves to another country takes the vehicle along.
      dispatch((_, getState) => dispatch(setLocalizationOptions(getState().selection.currentVehicleId)));
    },
    deviceUpdate() {
      devicesChanged('sync_module -> device_update').catch((error) => logError(error, 'moduleEvents # deviceUpdate'));
    },
    setCurrentVehicle: (vehicleId) => dispatch(setCurrentVehicle(vehicleId)),
    vehicleDeletedOrArchived: vehicleArchived,
    organisationDeletedOrArchived: organisationArchived,
  });
  const stopGraphql = listen<{ unauthenticated: undefined }>(GraphqlEvents, {
    // It is refused too if the login has ended.
    unauthenticated: () => mayAskToSignIn() && trySync(),
  });
  return () => {
    stopTracking();
    stopSync();
    stopGraphql();
    // The question goes with the screens.
    memory.isAskingToSignIn = false;
  };
}

/**
 * The server takes nothing from this phone before its person signs in anew, but drives are recorded all the same: so only
 * somebody who looks at the app is asked, and nobody who drives. The next sync tells it again.
 */
function onSessionOver(): void {
  if (!getUser()) {
    // The first sync of a sign-in. There is nothing to lose yet.
    navigateReset(RouteNames.Logout);
    return;
  }
  openWhenFree('signIn', () => {
    if (!mayAskToSignIn()) {
      return;
    }
    memory.isAskingToSignIn = true;
    const logOut = () => {
      memory.isAskingToSignIn = false;
      navigateReplaceAll({ routeName: RouteNames.Logout, params: { email: getUser()?.email } });
    };
    alerts().show(t('login.session_over.title'), t('login.session_over.text'), [
      { text: t('login.sign_in'), onPress: logOut },
    ]);
  });
}

/** Once in a process: each edit leads to another sync, which fails likewise. */
function tellOfSize(): void {
  if (!memory.hasToldOfSize && mayAskToSignIn()) {
    memory.hasToldOfSize = true;
    alerts().show(t('syncing.sync_error_title'), t('syncing.too_large'));
  }
}

/** Nobody is asked: until then, the app would go on following where they are. */
function onAccountDeleted(): void {
  if (isCurrentRoute(RouteNames.Launch)) {
    openWhenFree('signIn', onAccountDeleted);
  } else if (!isCurrentRoute(RouteNames.Logout)) {
    navigateReset(RouteNames.Logout);
    alerts().show(t('login.account_deleted.title'), t('login.account_deleted.text'));
  }
}

const mayAskToSignIn = () =>
  !memory.isAskingToSignIn && currentAppState() === AppStateName.ACTIVE && !TrackingFlow.isInitiatingOrTracking();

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
