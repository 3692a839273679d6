import type { StackNavigationOptions } from '@react-navigation/stack';
import { type TranslationKey, t } from '../localization/translations';
import { type RouteName, RouteNames } from '../navigation/routeNames';
import type { ScreenProps } from '../shell/rootScreens';
import type { LoadScreen } from '../ui/LazyScreen';
import { createOdometerReadingListScreenOptions } from '../ui/odometerListScreenOptions';
import { getSafeAreaInsets } from '../ui/screenFacts';
import {
  createBeaconListScreenOptions,
  createDefaultScreenOptions,
  createDefaultWebviewScreenOptions,
  createEditTagScreenOptions,
  createItemListScreenOptions,
  createLocationScreenOptions,
  createTagsOverviewScreenOptions,
  createTrackingHealthConfigurationScreenOptions,
} from '../ui/screenOptions';
import { WebViewPath } from '../webPages/webViewRequests';
import { loadServerPage } from './serverPageScreen';

interface SettingsScreenRow {
  name: RouteName;
  load: LoadScreen;
  options: (props: ScreenProps) => StackNavigationOptions;
}

const titled =
  (title: TranslationKey) =>
  ({ navigation }: ScreenProps) =>
    createDefaultScreenOptions(t(title), navigation.goBack);

/** Every screen that the list of all settings leads to. */
export const SETTINGS_SCREENS: readonly SettingsScreenRow[] = [
  {
    name: RouteNames.SettingsVehicles,
    load: async () => (await import('./itemList/SettingsItemListContainer')).SettingsItemListContainer,
    options: createItemListScreenOptions,
  },
  {
    name: RouteNames.SettingsOrganisations,
    load: async () => (await import('./itemList/SettingsItemListContainer')).SettingsItemListContainer,
    options: createItemListScreenOptions,
  },
  {
    name: RouteNames.SettingsLocation,
    load: async () => (await import('./itemList/SettingsItemListContainer')).SettingsItemListContainer,
    options: createItemListScreenOptions,
  },
  {
    name: RouteNames.SettingsOdometer,
    load: async () => (await import('./itemList/SettingsItemListContainer')).SettingsItemListContainer,
    options: (props) => createOdometerReadingListScreenOptions(getSafeAreaInsets(), props),
  },
  {
    name: RouteNames.SettingsVehiclesEdit,
    load: async () => (await import('./vehicles/EditVehicleContainer')).EditVehicleContainer,
    options: () => createDefaultScreenOptions(`${t('buttons.edit')} ${t('models.vehicle.one').toLowerCase()}`),
  },
  {
    name: RouteNames.SettingsVehiclesCreate,
    load: async () => (await import('./vehicles/CreateVehicleContainer')).CreateVehicleContainer,
    options: titled('vehicles.create.header'),
  },
  {
    name: RouteNames.SettingsOrganisationEdit,
    load: async () => (await import('./workplaces/EditOrganisationContainer')).EditOrganisationContainer,
    options: () => createDefaultScreenOptions(`${t('buttons.edit')} ${t('models.organisation.one').toLowerCase()}`),
  },
  {
    name: RouteNames.SettingsLocationEdit,
    load: async () => (await import('./locations/EditLocationContainer')).EditLocationContainer,
    options: createLocationScreenOptions,
  },
  {
    name: RouteNames.SettingsLocationCreate,
    load: async () => (await import('./locations/EditLocationContainer')).EditLocationContainer,
    options: createLocationScreenOptions,
  },
  {
    name: RouteNames.SettingsAutoTracking,
    load: async () => (await import('./autoTracking/AutoTrackingContainer')).AutoTrackingContainer,
    options: titled('settings.auto_tracking.title'),
  },
  {
    name: RouteNames.SettingsTrackingHealthConfiguration,
    load: async () =>
      (await import('../trackingHealth/TrackingHealthConfigurationContainer')).TrackingHealthConfigurationContainer,
    options: createTrackingHealthConfigurationScreenOptions,
  },
  {
    name: RouteNames.SettingsOrganisationCreate,
    load: loadServerPage(WebViewPath.CREATE_ORG_PATH),
    options: createDefaultWebviewScreenOptions,
  },
  {
    name: RouteNames.SettingsMileageRates,
    load: loadServerPage(WebViewPath.RATES_PATH),
    options: createDefaultWebviewScreenOptions,
  },
  {
    name: RouteNames.SettingsReportingPeriods,
    load: loadServerPage(WebViewPath.REPORTING_PERIOD_SETTINGS_PATH),
    options: createDefaultWebviewScreenOptions,
  },
  {
    name: RouteNames.SettingsReportingSettings,
    load: loadServerPage(WebViewPath.REPORTING_SETTINGS_PATH),
    options: createDefaultWebviewScreenOptions,
  },
  {
    name: RouteNames.SettingsAccount,
    load: async () => (await import('./AccountDetails')).AccountDetailsContainer,
    options: titled('settings.account.your_account'),
  },
  {
    name: RouteNames.SettingsTeams,
    load: loadServerPage(WebViewPath.TEAMS_PATH),
    options: createDefaultWebviewScreenOptions,
  },
  {
    name: RouteNames.SettingsReferrals,
    load: loadServerPage(WebViewPath.REFERRALS_PATH),
    options: createDefaultWebviewScreenOptions,
  },
  {
    name: RouteNames.SettingsNotifications,
    load: async () => (await import('./notifications/NotificationsContainer')).NotificationsContainer,
    options: titled('settings.notifications.title'),
  },
  {
    name: RouteNames.SettingsNotificationWebSettings,
    load: loadServerPage(WebViewPath.NOTIFICATION_SETTINGS_PATH),
    options: createDefaultWebviewScreenOptions,
  },
  {
    name: RouteNames.SettingsTagsSelectOrganisation,
    load: async () => (await import('./tags/TagsSelectOrganisation')).TagsSelectOrganisationContainer,
    options: titled('settings.tags.select_organisation_title'),
  },
  {
    name: RouteNames.SettingsTagsOverview,
    load: async () => (await import('./tags/TagsOverview')).TagsOverviewContainer,
    options: createTagsOverviewScreenOptions,
  },
  {
    name: RouteNames.SettingsTagsEditTag,
    load: async () => (await import('./tags/EditTag')).EditTagContainer,
    options: createEditTagScreenOptions,
  },
  {
    name: RouteNames.SettingsTagsEditCategory,
    load: async () => (await import('./tags/EditCategory')).EditCategoryContainer,
    options: titled('settings.tags.edit_tag_category_title'),
  },
  {
    name: RouteNames.SettingsBeacons,
    load: async () => (await import('./beacons/Beacons')).BeaconContainer,
    options: createBeaconListScreenOptions,
  },
  {
    name: RouteNames.SettingsBeaconEdit,
    load: async () => (await import('./beacons/EditBeacon')).EditBeaconContainer,
    options: () => createDefaultScreenOptions(t('settings.devices.edit_device')),
  },
];
