import { registerBackgroundTasks } from '../sensing/backgroundTasks';
import { beaconMonitoringIntent } from '../sensing/beaconRegions';
import { startDeviceTrip, startManualTrip, startMotionTrip, startShortcutTrip } from '../tracking/startRequests';
import { TrackingModule } from '../tracking/trackingModule';
import { TripProvider } from '../tracking/tripProvider';
import { userInitialization } from './userInitialization';

/** To be called while the process starts, which the phone may do for a drive that it noticed. */
export function registerTrackingTasks(): void {
  registerBackgroundTasks({
    userInitialization,
    initializeTracking: TrackingModule.initialize,
    userLogin: TrackingModule.userLogin,
    startManualTrip,
    startDeviceTrip,
    startMotionTrip,
    startShortcutTrip,
    recoverFromInactiveBeaconMonitoring: beaconMonitoringIntent,
    addTripEndedListener: (listener) => TrackingModule.addListener('tripEnded', listener),
    addUserInputListener(listener) {
      TripProvider.addListener('awaitingUserInput', () => listener(true));
      TripProvider.addListener('receivedUserInput', () => listener(false));
    },
  });
}
