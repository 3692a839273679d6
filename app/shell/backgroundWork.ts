import { recoverFromInactiveBeaconMonitoring } from '../autotracking/monitoringStart';
import { notifications } from '../platform/notifications';
import { pushMessages } from '../platform/pushMessages';
import { registerBackgroundTasks } from '../sensing/backgroundTasks';
import { startDeviceTrip, startManualTrip, startMotionTrip, startShortcutTrip } from '../tracking/startRequests';
import { TrackingModule } from '../tracking/trackingModule';
import { TripProvider } from '../tracking/tripProvider';
import { notificationEventHandlerAsync } from './notificationTaps';
import { onMessageReceived } from './pushMessages';
import { userInitialization } from './userInitialization';

/** Lets the phone wake the app for what it noticed, be it without any screen. Called while the process starts. */
export function startBackgroundWork(): void {
  notifications().onBackgroundEvent(notificationEventHandlerAsync);
  pushMessages().setBackgroundHandler(onMessageReceived);
  registerBackgroundTasks({
    userInitialization,
    initializeTracking: TrackingModule.initialize,
    userLogin: TrackingModule.userLogin,
    startManualTrip,
    startDeviceTrip,
    startMotionTrip,
    startShortcutTrip,
    recoverFromInactiveBeaconMonitoring,
    addTripEndedListener: (listener) => TrackingModule.addListener('tripEnded', listener),
    addUserInputListener(listener) {
      TripProvider.addListener('awaitingUserInput', () => listener(true));
      TripProvider.addListener('receivedUserInput', () => listener(false));
    },
  });
}
