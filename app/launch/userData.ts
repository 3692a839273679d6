import {
  getStateRealmToTrackingSettingMigrationBeaconState,
  getStateRealmToTrackingSettingMigrationMotionState,
} from '../database/stateHandOver';
import { isRealmInitialized } from '../database/userDatabase';
import { autoTrackingRealmSettingsExist, getAutoTrackingSettings } from '../domain/autoTracking/trackingSettings';
import { getVehicleToShow } from '../domain/vehicleOfNewTrip';
import { getUnreviewedTrips } from '../edits/tripReview';
import { now } from '../foundation/clock';
import { getStartOfPeriod } from '../foundation/dates';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { logError } from '../foundation/log';
import { leaveBreadcrumb } from '../foundation/logUtil';
import { StorageKey } from '../foundation/storageKeys';
import { setAutoTrackingPrefsShown, unreviewedCountUpdated } from '../store/controlActions';
import type { Dispatch } from '../store/dispatch';
import { setLocalizationOptions } from '../store/localizationOptions';
import { getOdometerReadings, setCurrentVehicleAndMonth } from '../store/periodActions';
import { StoreEvents } from '../store/storeEvents';

export const getCurrentMonth = (): Date => getStartOfPeriod(now(), 'month');

/** Brings the store up to date with the person's records. Never throws. */
export function rePopulateDataForUser(dispatch: Dispatch): void {
  try {
    leaveBreadcrumb('main#rePopulateDataForUser');
    populateStoreData();
    const vehicle = getVehicleToShow();
    if (vehicle) {
      dispatch(getOdometerReadings(vehicle.id)).catch((error) => logError(error, 'getOdometerReadings'));
      dispatch(setLocalizationOptions(vehicle.id));
    }
    dispatch(unreviewedCountUpdated(getUnreviewedTrips().length));
  } catch (error) {
    logError(error, 'main # rePopulateDataForUser');
  }
}

/** The vehicle and the month that the screens show, and whether the person has chosen how trips are tracked. */
export function populateStoreData(month = getCurrentMonth()): void {
  if (!isRealmInitialized()) {
    return;
  }
  const vehicle = getVehicleToShow();
  if (vehicle) {
    StoreEvents.onDispatchAction(setCurrentVehicleAndMonth(vehicle.id, month));
  }
  const wasShown = keyValueStorage.get(StorageKey.DID_SHOW_AUTO_TRACKING_PREFS) === '1';
  StoreEvents.onDispatchAction(setAutoTrackingPrefsShown(wasShown || isAnyTrackingConfigured()));
}

function isAnyTrackingConfigured(): boolean {
  if (autoTrackingRealmSettingsExist()) {
    const { motionTrackingEnabled, beaconTrackingEnabled } = getAutoTrackingSettings();
    return motionTrackingEnabled || beaconTrackingEnabled;
  }
  return getStateRealmToTrackingSettingMigrationMotionState() || getStateRealmToTrackingSettingMigrationBeaconState();
}
