import { type TranslationKey, t } from '../localization/translations';

const REMINDER_TITLES: Record<string, TranslationKey> = {
  monthly: 'settings.odometer.odometer_usage.reminder_title.monthly',
  weekly: 'settings.odometer.odometer_usage.reminder_title.weekly',
  daily: 'settings.odometer.odometer_usage.reminder_title.daily',
};

export function getOdometerReminderTitle(odometerUsage?: string | null): string {
  return t(REMINDER_TITLES[odometerUsage ?? ''] ?? 'settings.odometer.odometer_usage.reminder_title.default');
}
