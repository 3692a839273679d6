import { initRealm, TripDAO, UserDAO, VehicleDAO } from '../../app/database/userDatabase';
import { UserState } from '../../app/database/userState';
import { appInitialization } from '../../app/launch/appInitialization';
import { startBackgroundWork } from '../../app/shell/backgroundWork';
import { TrackingModule } from '../../app/tracking/trackingModule';
import { TripProvider } from '../../app/tracking/tripProvider';
import { TrackingFlow } from '../../app/trackingState/trackingFlow';

/* What the journeys of a recording do inside a tab. */

startBackgroundWork();

/** As somebody who signed in long ago. Tells whether a trip goes on. */
export async function openApp(): Promise<boolean> {
  await appInitialization();
  UserState.set({ userId: 'anna' });
  initRealm('anna');
  UserDAO().update({ id: 'anna', email: '', name: '', countryId: 'DK', authToken: '' });
  VehicleDAO().update({ id: 'car', name: 'Car', countryId: 'DK', vehicleTypeId: 1 });
  await TrackingModule.userLogin();
  return TrackingModule.checkToResumeTracking();
}

export function startTrip(): void {
  TripProvider.startTrackingClicked('car');
}

export function stopTrip(): void {
  TrackingFlow.stopTracking(0);
}

export function getTrip() {
  const trip = TripDAO().getAll()[0];
  return trip && { latitudes: trip.route.map(({ lat }) => lat), isStopped: trip.stopAt !== null };
}
