import { type RouteName, RouteNames } from '../navigation/routeNames';
import { WebViewPath } from '../webPages/webViewRequests';

/** The settings that the server keeps, and shows itself. */
export const SERVER_PAGES: readonly { name: RouteName; page: string }[] = [
  { name: RouteNames.SettingsOrganisationCreate, page: WebViewPath.CREATE_ORG_PATH },
  { name: RouteNames.SettingsMileageRates, page: WebViewPath.RATES_PATH },
  { name: RouteNames.SettingsReportingPeriods, page: WebViewPath.REPORTING_PERIOD_SETTINGS_PATH },
  { name: RouteNames.SettingsReportingSettings, page: WebViewPath.REPORTING_SETTINGS_PATH },
  { name: RouteNames.SettingsTeams, page: WebViewPath.TEAMS_PATH },
  { name: RouteNames.SettingsReferrals, page: WebViewPath.REFERRALS_PATH },
  { name: RouteNames.SettingsNotificationWebSettings, page: WebViewPath.NOTIFICATION_SETTINGS_PATH },
];
