import type { WeekSchedule } from '../../domain/workHours/workHours';
import { Icon } from '../../images/icons';
import { t } from '../../localization/translations';
import { ListItem } from '../../ui/ListItem';
import { getScheduleSummary } from '../../ui/workHourTexts';

interface ScheduleRowProps {
  schedule: WeekSchedule;
  onPress: () => void;
}

/** Opens the work hours. */
export function ScheduleRow({ schedule, onPress }: ScheduleRowProps) {
  return (
    <ListItem
      text={t('settings.auto_tracking.schedule')}
      subText={getScheduleSummary(schedule)}
      wrapsSubText
      iconRight={Icon.chevronRight}
      onPress={onPress}
      testID="auto-tracking-schedule-testID"
    />
  );
}
