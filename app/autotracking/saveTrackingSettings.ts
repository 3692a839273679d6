import { TRACKING_SETTING_SCHEMA_NAME } from '../database/schemas/schemaNames';
import { TrackingSettingDAO } from '../database/userDatabase';
import { HomeCardEvents } from '../store/homeCardEvents';
import { saveChanges } from '../sync/changeLog';
import { trySync } from '../sync/syncUtils';
import {
  type AutoTrackingSettings,
  getAutoTrackingSettingsRealmState,
  OrganisationStrategy,
  VehicleStrategy,
} from './trackingSettings';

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
