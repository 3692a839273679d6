import { saveAutoTrackingState } from '../autotracking/saveAutoTrackingState';
import {
  getAppInstallationRecord,
  getAutoTrackingMethod,
  getAutoTrackingState,
} from '../database/autoTrackingSettings';
import { AutoTrackingState } from '../database/schemas/appInstallation';
import { DateValueStorage } from '../database/singleValueStorage';
import { TrackingState } from '../database/trackingState';
import { getUser } from '../database/user';
import { AppInstallationDAO } from '../database/userDatabase';
import { convertLegacyWorkHourSettings, isLegacyWorkHourSettingsString } from '../domain/workHours/legacyWorkHours';
import { saveWorkHourConfig } from '../domain/workHours/workHours';
import { jsonToNullableDate } from '../foundation/dates';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { logError } from '../foundation/log';
import { notify } from '../foundation/logUtil';
import { MigrationFlag, StorageKey } from '../foundation/storageKeys';
import { getState } from '../locationSdk/geoLib';
import { analytics } from '../platform/analytics';
import { keyValueStore } from '../platform/keyValueStore';
import { logAppInstallationMigrationFix } from '../telemetry/events';
import { deriveTrackingFlowState } from '../trackingState/derivedState';
import { TrackingFlow } from '../trackingState/trackingFlow';

// These functions repair data from earlier versions. They run in this order whenever a user's services start. Those
// with a flag do their work only once.

export function migrateUserWorkHourSettingsIfAppropriate(): void {
  try {
    const settings = getUser()?.workHourSettings;
    if (settings && isLegacyWorkHourSettingsString(settings)) {
      saveWorkHourConfig(convertLegacyWorkHourSettings(JSON.parse(settings)));
    }
  } catch (error) {
    logFailure(error, 'migrateWorkHourSettingsIfAppropriate');
  }
}

export async function resetTrackingStateForUsersStuckInAwaitingFirstLocationState(): Promise<void> {
  if (await isFlagSet(MigrationFlag.TRACKING_STATE)) {
    return;
  }
  try {
    const isAwaiting = deriveTrackingFlowState(TrackingState.get()) === 'AWAITING_FIRST_LOCATION';
    // The user may have just started a trip.
    if (isAwaiting && TrackingFlow.getInterruptedState()) {
      TrackingState.set({ tripInitiated: false, fetchingFirstLocation: false, finalizingTrip: false });
    }
    await setFlag(MigrationFlag.TRACKING_STATE);
  } catch (error) {
    logFailure(error, 'resetTrackingStateForUsersStuckInAwaitingFirstLocationState');
  }
}

export async function migrateAskedForReviewOnDateToUserDependentStorage(): Promise<void> {
  if (await isFlagSet(MigrationFlag.REVIEW_DATE)) {
    return;
  }
  try {
    const date = jsonToNullableDate(keyValueStorage.get(StorageKey.ASKED_FOR_REVIEW_ON_DATE));
    const storage = new DateValueStorage(StorageKey.ASKED_FOR_REVIEW_ON_DATE);
    if (date && !storage.get()) {
      storage.set(date);
    }
  } catch (error) {
    logFailure(error, 'migrateAskedForReviewOnDateToUserDependentStorage');
  }
  await setFlag(MigrationFlag.REVIEW_DATE);
}

/** Switches auto tracking on again if an earlier migration switched it off although the phone kept recording. */
export async function enableAutoTrackingIfDisabledDuringMigration(): Promise<void> {
  if (await isFlagSet(MigrationFlag.AUTO_TRACKING)) {
    return;
  }
  try {
    const method = getAutoTrackingMethod();
    const isOff = getAutoTrackingState().autoTrackingState === AutoTrackingState.OFF;
    if (method !== 'none' && isOff && (await getState()).enabled) {
      saveAutoTrackingState({ state: AutoTrackingState.ON });
      logAppInstallationMigrationFix(method);
    }
    await setFlag(MigrationFlag.AUTO_TRACKING);
  } catch (error) {
    logFailure(error, 'enableAutoTrackingIfDisabledDuringMigration');
  }
}

export async function setAppInstallationFirebaseAppInstanceIdIfBlank(): Promise<void> {
  const installation = getAppInstallationRecord();
  if (!installation || installation.firebaseAppInstanceId) {
    return;
  }
  try {
    const id = await analytics().getAppInstanceId();
    if (id) {
      AppInstallationDAO().setValueAndChange(installation, 'firebaseAppInstanceId', id);
    }
  } catch (error) {
    // Continue without the ID, because the next start tries again.
    logError(error, 'migration # setAppInstallationFirebaseAppInstanceIdIfBlank');
  }
}

async function isFlagSet(key: MigrationFlag): Promise<boolean> {
  return Boolean(await keyValueStore().get(key));
}

function setFlag(key: MigrationFlag): Promise<void> {
  return keyValueStore().set(key, '1');
}

function logFailure(error: unknown, operation: string): void {
  notify(error, { operation });
}
