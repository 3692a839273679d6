import { t } from '../localization/translations';
import { pickText } from './pickText';

// Texts for the rows of the screen that finds what hinders tracking.

export function getTrackingHealthConfigurationTitle(item: string, platform: string): string {
  return pickText(TITLES, `${item} ${platform}`) ?? '';
}

/** Says how the setting stands. */
export function getTrackingHealthConfigurationText(item: string, isProblem: boolean, platform: string): string {
  const name = item === 'location' ? `location ${platform}` : item;
  return pickText(isProblem ? PROBLEMS : NO_PROBLEMS, name) ?? '';
}

export function getTrackingHealthConfigurationExplanation(item: string, platform: string): string {
  return pickText(EXPLANATIONS, `${item} ${platform}`) ?? '';
}

export function getTrackingHealthConfigurationActionString(canAppFixIt: boolean): string {
  return t(`tracking_health.configuration.action_${canAppFixIt ? 'fix_setting' : 'go_to_settings'}`);
}

const TITLES = {
  'motion ios': 'tracking_health.configuration.motion_permission.title_ios',
  'motion android': 'tracking_health.configuration.motion_permission.title_android',
  'low_power_mode ios': 'tracking_health.configuration.low_power_mode.title_ios',
  'low_power_mode android': 'tracking_health.configuration.low_power_mode.title_android',
} as const;

const PROBLEMS = {
  'location ios': 'tracking_health.configuration.location_permission.subtext_negative_ios',
  'location android': 'tracking_health.configuration.location_permission.subtext_negative_android',
  motion: 'tracking_health.configuration.motion_permission.subtext_negative',
  battery: 'tracking_health.configuration.battery_optimizations.subtext_negative',
  location_precision: 'tracking_health.configuration.location_precision.subtext_negative',
  background_refresh: 'tracking_health.configuration.background_refresh.subtext_negative',
  low_power_mode: 'tracking_health.configuration.low_power_mode.subtext_negative',
  app_version_up_to_date: 'tracking_health.configuration.app_version_up_to_date.subtext_negative',
} as const;

const NO_PROBLEMS = {
  'location ios': 'tracking_health.configuration.location_permission.subtext_positive_ios',
  'location android': 'tracking_health.configuration.location_permission.subtext_positive_android',
  motion: 'tracking_health.configuration.motion_permission.subtext_positive',
  battery: 'tracking_health.configuration.battery_optimizations.subtext_positive',
  location_precision: 'tracking_health.configuration.location_precision.subtext_positive',
  background_refresh: 'tracking_health.configuration.background_refresh.subtext_positive',
  low_power_mode: 'tracking_health.configuration.low_power_mode.subtext_positive',
  app_version_up_to_date: 'tracking_health.configuration.app_version_up_to_date.subtext_positive',
} as const;

const EXPLANATIONS = {
  'low_power_mode ios': 'tracking_health.configuration.low_power_mode.explanation_ios',
  'low_power_mode android': 'tracking_health.configuration.low_power_mode.explanation_android',
  'app_version_up_to_date ios': 'tracking_health.configuration.app_version_up_to_date.explanation_ios',
  'app_version_up_to_date android': 'tracking_health.configuration.app_version_up_to_date.explanation_android',
} as const;
