import type { AutoTrackingMethod } from '../database/autoTrackingSettings';
import { saveChanges } from '../database/changeLog';
import { TRACKING_SETTING_SCHEMA_NAME } from '../database/schemas/schemaNames';
import type { TrackingSettingRecord } from '../database/schemas/trackingSetting';
import { getUser } from '../database/user';
import { TrackingSettingDAO, writeTogether } from '../database/userDatabase';
import {
  type AutoTrackingSettings,
  CategorisationStrategy,
  getAutoTrackingSettings,
  getAutoTrackingSettingsRealmState,
  OrganisationStrategy,
  VehicleStrategy,
} from '../domain/autoTracking/trackingSettings';
import { HomeCardEvents } from '../domain/homeCardEvents';
import { isAutoTrackingEnabledOutsideWorkhours, saveDefaultWorkHourConfig } from '../domain/workHours/workHours';
import { trySync } from '../sync/syncUtils';

/** What is left out stays as it is. An id counts only with its strategy. */
export function saveTrackingSettings(
  categorisation?: CategorisationStrategy,
  vehicleStrategy?: VehicleStrategy,
  vehicleId?: string,
  organisationStrategy?: OrganisationStrategy,
  organisationId?: string,
): void {
  const settings = getAutoTrackingSettings();
  if (categorisation) {
    settings.tripTypeSelectionStrategy = categorisation;
    if (categorisation === CategorisationStrategy.WORK_HOURS && !getUser()?.workHourSettings) {
      saveDefaultWorkHourConfig();
    }
  }
  if (vehicleStrategy) {
    settings.vehicleId = vehicleStrategy === VehicleStrategy.PREVIOUS_TRIP ? null : (vehicleId ?? null);
  }
  if (organisationStrategy) {
    const isPrevious = organisationStrategy === OrganisationStrategy.PREVIOUS_TRIP;
    settings.organisationId = isPrevious ? null : (organisationId ?? null);
  }
  saveAutoTrackingSettings(settings);
}

/** Makes it the only chosen method. */
export function saveAutoTrackingMethod(method: AutoTrackingMethod): void {
  saveAutoTrackingSettings({
    ...getAutoTrackingSettings(),
    beaconTrackingEnabled: method === 'beacon',
    motionTrackingEnabled: method === 'motion',
  });
}

export function areWorkHoursConfigured(): boolean {
  const isDeciding = getAutoTrackingSettings().tripTypeSelectionStrategy === CategorisationStrategy.WORK_HOURS;
  return isDeciding || !isAutoTrackingEnabledOutsideWorkhours();
}

/**
 * Writes both records at once. Whether a vehicle or a workplace is fixed follows from its id. The server learns only what
 * is new: the rest may have been chosen anew on another phone.
 */
export function saveAutoTrackingSettings(settings: AutoTrackingSettings): void {
  const { vehicleId, organisationId } = settings;
  const { motion, beacon } = getAutoTrackingSettingsRealmState();
  const common = {
    categorisationStrategy: settings.tripTypeSelectionStrategy,
    vehicleStrategy: vehicleId ? VehicleStrategy.FIXED_VEHICLE : VehicleStrategy.PREVIOUS_TRIP,
    vehicleId,
    organisationStrategy: organisationId ? OrganisationStrategy.FIXED_ORGANISATION : OrganisationStrategy.PREVIOUS_TRIP,
    organisationId,
  };
  writeTogether(() => {
    saveSetting(motion, { ...common, isActive: settings.motionTrackingEnabled });
    saveSetting(beacon, { ...common, isActive: settings.beaconTrackingEnabled });
  });
  trySync();
  HomeCardEvents.onHomeCardsConditionUpdated();
}

function saveSetting(record: TrackingSettingRecord | undefined, values: Partial<TrackingSettingRecord>): void {
  const names = (Object.keys(values) as (keyof TrackingSettingRecord)[]).filter(
    (name) => record && record[name] !== values[name],
  );
  if (record && names.length > 0) {
    TrackingSettingDAO().set(record, () => Object.assign(record, values));
    saveChanges(TRACKING_SETTING_SCHEMA_NAME, record.id, names);
  }
}
