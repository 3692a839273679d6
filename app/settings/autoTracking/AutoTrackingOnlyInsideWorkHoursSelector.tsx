import type { Weekday } from '../../domain/workHours/workHours';
import { t } from '../../localization/translations';
import { SectionView } from '../../ui/SectionView';
import { ScheduleRow } from './ScheduleRow';
import { SwitchRow } from './SwitchRow';

interface AutoTrackingOnlyInsideWorkHoursSelectorProps {
  enabled: boolean;
  enabledDays: Readonly<Record<Weekday, boolean>>;
  onEnabledChange: (enabled: boolean) => void;
  onSchedulePressed: () => void;
}

export function AutoTrackingOnlyInsideWorkHoursSelector({
  enabled,
  enabledDays,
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
          <ScheduleRow enabledDays={enabledDays} onPress={onSchedulePressed} />
        </>
      )}
    </>
  );
}
