import { Icon } from '../images/icons';
import { type TranslationKey, t } from '../localization/translations';
import { isHelpCenterAvailable, openHelpCenterContact, openHelpCenterFrontPage } from '../navigation/helpCenterUtil';
import { navigate } from '../navigation/navigation';
import { type RouteName, RouteNames } from '../navigation/routeNames';
import { logLinkPressedEvent } from '../telemetry/analytics';

interface SettingsRow {
  text: TranslationKey;
  icon: string;
  open: () => void;
  testID: string;
}

interface SettingsSection {
  title: TranslationKey;
  rows: readonly SettingsRow[];
}

const TRACKING: SettingsSection = {
  title: 'settings.section.tracking',
  rows: [
    {
      text: 'settings.tracking_health_configuration.title',
      icon: Icon.shield,
      open: () => navigate(RouteNames.SettingsTrackingHealthConfiguration),
      testID: 'settings-tracking-health-testID',
    },
    {
      text: 'settings.auto_tracking.title',
      icon: Icon.route,
      open: () => navigate(RouteNames.SettingsAutoTracking),
      testID: 'settings-autotracking-testID',
    },
  ],
};

/** The server's pages name themselves once they are there. */
const openPage = (name: RouteName, title: TranslationKey) => () => navigate(name, { params: { title: t(title) } });

const REPORTING: SettingsSection = {
  title: 'settings.section.reporting',
  rows: [
    {
      text: 'settings.mileage_rates.title',
      icon: Icon.rates,
      open: openPage(RouteNames.SettingsMileageRates, 'settings.mileage_rates.title'),
      testID: 'settings-mileage-rates-testID',
    },
    {
      text: 'settings.reporting_periods.title',
      icon: Icon.calendar,
      open: openPage(RouteNames.SettingsReportingPeriods, 'settings.reporting_periods.title'),
      testID: 'settings-reporting-periods-testID',
    },
    {
      text: 'settings.reporting_settings.title',
      icon: Icon.document,
      open: openPage(RouteNames.SettingsReportingSettings, 'settings.reporting_settings.title'),
      testID: 'settings-reporting-settings-testID',
    },
  ],
};

const ACCOUNT: SettingsSection = {
  title: 'settings.section.account',
  rows: [
    {
      text: 'settings.account.your_account',
      icon: Icon.account,
      open: () => navigate(RouteNames.SettingsAccount),
      testID: 'settings-account-testID',
    },
    {
      text: 'settings.teams.title',
      icon: Icon.people,
      open: openPage(RouteNames.SettingsTeams, 'settings.teams.title'),
      testID: 'settings-teams-testID',
    },
    {
      text: 'settings.account.referral',
      icon: Icon.gift,
      open: openPage(RouteNames.SettingsReferrals, 'settings.account.referral'),
      testID: 'settings-referral-testID',
    },
  ],
};

const SUPPORT: SettingsSection = {
  title: 'settings.section.support',
  rows: [
    {
      text: 'settings.support.help-center',
      icon: Icon.help,
      open() {
        logLinkPressedEvent('help_center', 'settings');
        openHelpCenterFrontPage();
      },
      testID: 'settings-help-center-testID',
    },
    {
      text: 'settings.support.contact-us',
      icon: Icon.chat,
      open() {
        logLinkPressedEvent('help_center_contact_us', 'settings');
        openHelpCenterContact();
      },
      testID: 'settings-contact-us-testID',
    },
  ],
};

export const getSettingsSections = (): readonly SettingsSection[] => [
  TRACKING,
  REPORTING,
  ACCOUNT,
  ...(isHelpCenterAvailable() ? [SUPPORT] : []),
];
