import { saveTrackingSettings } from '../../autotracking/saveTrackingSettings';
import { CategorisationStrategy, isWorkHourTripClassificationActive } from '../../domain/autoTracking/trackingSettings';
import {
  getDefaultWorkHours,
  getWorkHourConfig,
  saveDefaultWorkHourConfig,
  saveWorkHourConfig,
} from '../../domain/workHours/workHours';
import { t } from '../../localization/translations';
import { showCancelOrOkAlert } from '../../ui/alerts';
import { isSameSchedule } from '../workHours/scheduleEdits';

/** Asks before it switches the limit off, because that resets the schedule that the user has entered. */
export function trackOnlyInsideWorkHours(isOnlyInside: boolean, onChanged: () => void): void {
  const changeLimit = () => {
    saveWorkHourConfig({ enableAutoTrackingOutsideHours: !isOnlyInside });
    onChanged();
  };
  if (isOnlyInside) {
    if (isWorkHourTripClassificationActive()) {
      saveTrackingSettings(CategorisationStrategy.PREVIOUS_TRIP);
    }
    changeLimit();
  } else if (isSameSchedule(getWorkHourConfig().weekSchedule, getDefaultWorkHours().weekSchedule)) {
    changeLimit();
  } else {
    showCancelOrOkAlert(
      t('settings.work_hours.reset_work_hours_warning'),
      t('settings.work_hours.reset_work_hours_warning_text'),
      () => {
        saveDefaultWorkHourConfig();
        changeLimit();
      },
    );
  }
}
