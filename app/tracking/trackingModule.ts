import { isMotionTrackingEnabled } from '../autotracking/trackingSettings';
import { GeoLibConfiguration } from '../sensing/geoLibConfiguration';

/** Drives the recording of trips from the person's sign-in to the logout. */
export const TrackingModule = {
  /** Watches for drives as the person's settings say. */
  userLogin: (): Promise<void> => GeoLibConfiguration.userLogin(isMotionTrackingEnabled()),
  /**
   * Ends a recording as well. Whoever waits for it may forget the person and close the database afterwards, so that no
   * trip is lost.
   */
  logout: (): Promise<void> => GeoLibConfiguration.userLogout(),
};
