import type { Weekday } from '../../domain/workHours/workHours';
import { Icon } from '../../images/icons';
import { t } from '../../localization/translations';
import { ListItem } from '../../ui/ListItem';
import { getWorkHourDaySelectionSummary } from '../../ui/workHourTexts';

interface ScheduleRowProps {
  enabledDays: Readonly<Record<Weekday, boolean>>;
  onPress: () => void;
}

/** Leads to the work hours. */
export function ScheduleRow({ enabledDays, onPress }: ScheduleRowProps) {
  return (
    <ListItem
      text={t('settings.auto_tracking.schedule')}
      subText={getWorkHourDaySelectionSummary(enabledDays)}
      iconRight={Icon.chevronRight}
      onPress={onPress}
      testID="auto-tracking-schedule-testID"
    />
  );
}
