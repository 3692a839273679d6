import { type TranslationKey, t } from '../localization/translations';
import { type RouteName, RouteNames } from '../navigation/routeNames';

/**
 * The entries of the settings. For a type of record, this is also the name of the route parameter with the record's id.
 */
export const SettingsItemType = {
  VEHICLE: 'vehicle',
  ORGANISATION: 'organisation',
  LOCATION: 'location',
  ODOMETER_READING: 'odometerReading',
  AUTO_TRACKING: 'autoTracking',
  TRACKING_HEALTH_CONFIGURATION: 'trackingHealthConfiguration',
  MILEAGE_RATES: 'mileageRates',
  REPORTING_PERIODS: 'reportingPeriods',
  REPORTING_SETTINGS: 'reportingSettings',
  TAGS: 'tags',
  DEVICE: 'device',
  ACCOUNT: 'account',
  TEAMS: 'teams',
  REFERRALS: 'referrals',
  NOTIFICATIONS: 'notifications',
} as const;
export type SettingsItemType = (typeof SettingsItemType)[keyof typeof SettingsItemType];

const ITEMS: Record<SettingsItemType, readonly [RouteName, TranslationKey]> = {
  vehicle: [RouteNames.SettingsVehicles, 'models.vehicle.other'],
  organisation: [RouteNames.SettingsOrganisations, 'models.organisation.other'],
  location: [RouteNames.SettingsLocation, 'models.location.other'],
  odometerReading: [RouteNames.SettingsOdometer, 'models.odometer_reading.other'],
  autoTracking: [RouteNames.SettingsAutoTracking, 'settings.auto_tracking.title'],
  trackingHealthConfiguration: [
    RouteNames.SettingsTrackingHealthConfiguration,
    'settings.tracking_health_configuration.title',
  ],
  mileageRates: [RouteNames.SettingsMileageRates, 'settings.mileage_rates.title'],
  reportingPeriods: [RouteNames.SettingsReportingPeriods, 'settings.reporting_periods.title'],
  reportingSettings: [RouteNames.SettingsReportingSettings, 'settings.reporting_settings.title'],
  tags: [RouteNames.SettingsTagsSelectOrganisation, 'settings.tags.select_organisation_title'],
  device: [RouteNames.SettingsBeacons, 'settings.devices.your_devices'],
  account: [RouteNames.SettingsAccount, 'settings.account.your_account'],
  teams: [RouteNames.SettingsTeams, 'settings.teams.title'],
  referrals: [RouteNames.SettingsReferrals, 'settings.account.referral'],
  notifications: [RouteNames.SettingsNotifications, 'settings.notifications.title'],
};

export const mapItemTypeNameToRouteName = (type: SettingsItemType): RouteName => ITEMS[type][0];
export const mapItemTypeToTitle = (type: SettingsItemType): string => t(ITEMS[type][1]);
