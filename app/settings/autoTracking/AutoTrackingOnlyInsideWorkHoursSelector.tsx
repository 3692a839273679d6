import type { WeekSchedule } from '../../domain/workHours/workHours';
import { t } from '../../localization/translations';
import { SectionView } from '../../ui/SectionView';
import { ScheduleRow } from './ScheduleRow';
import { SwitchRow } from './SwitchRow';

interface AutoTrackingOnlyInsideWorkHoursSelectorProps {
  enabled: boolean;
  schedule: WeekSchedule;
  onEnabledChange: (enabled: boolean) => void;
  onSchedulePressed: () => void;
}

export function AutoTrackingOnlyInsideWorkHoursSelector({
  enabled,
  schedule,
  onEnabledChange,
  onSchedulePressed,
}: AutoTrackingOnlyInsideWorkHoursSelectorProps) {
  return (
    <>
      <SwitchRow
        title={t('settings.auto_tracking.tracking_times_body')}
        value={enabled}
        onValueChange={onEnabledChange}
      />
      {enabled && (
        <>
          <SectionView.Divider />
          <ScheduleRow schedule={schedule} onPress={onSchedulePressed} />
        </>
      )}
    </>
  );
}
