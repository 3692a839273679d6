import { TRACKING_SETTING_SCHEMA_NAME } from '../database/schemas/schemaNames';
import { TrackingSettingDAO } from '../database/userDatabase';
import { getUser } from '../domain/user';
import { HomeCardEvents } from '../store/homeCardEvents';
import { saveChanges } from '../sync/changeLog';
import { trySync } from '../sync/syncUtils';
import type { AutoTrackingMethod } from './autoTrackingSettings';
import {
  type AutoTrackingSettings,
  CategorisationStrategy,
  getAutoTrackingSettings,
  getAutoTrackingSettingsRealmState,
  OrganisationStrategy,
  VehicleStrategy,
} from './trackingSettings';
import { isAutoTrackingEnabledOutsideWorkhours, saveDefaultWorkHourConfig } from './workHours';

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

/** Writes both records at once. Whether a vehicle or a workplace is fixed follows from its id. */
export function saveAutoTrackingSettings(settings: AutoTrackingSettings): void {
  const { vehicleId, organisationId } = settings;
  const { motion, beacon } = getAutoTrackingSettingsRealmState();
  const records = [motion, beacon].filter((record) => record !== undefined);
  TrackingSettingDAO().set(records, () => {
    for (const record of records) {
      record.isActive = record === beacon ? settings.beaconTrackingEnabled : settings.motionTrackingEnabled;
      record.categorisationStrategy = settings.tripTypeSelectionStrategy;
      record.vehicleStrategy = vehicleId ? VehicleStrategy.FIXED_VEHICLE : VehicleStrategy.PREVIOUS_TRIP;
      record.vehicleId = vehicleId;
      record.organisationStrategy = organisationId
        ? OrganisationStrategy.FIXED_ORGANISATION
        : OrganisationStrategy.PREVIOUS_TRIP;
      record.organisationId = organisationId;
    }
  });
  for (const { id } of records) {
    saveChanges(TRACKING_SETTING_SCHEMA_NAME, id);
  }
  trySync();
  HomeCardEvents.onHomeCardsConditionUpdated();
}
