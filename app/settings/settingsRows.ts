import { Icon } from '../images/icons';
import type { TranslationKey } from '../localization/translations';
import { isHelpCenterAvailable, openHelpCenterContact, openHelpCenterFrontPage } from '../navigation/helpCenterUtil';
import { navigate } from '../navigation/navigation';
import { RouteNames } from '../navigation/routeNames';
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

export const getSettingsSections = (): readonly SettingsSection[] =>
  isHelpCenterAvailable() ? [TRACKING, SUPPORT] : [TRACKING];
