import { saveTrackingSettings } from '../../autotracking/saveTrackingSettings';
import { CategorisationStrategy, isWorkHourTripClassificationActive } from '../../domain/autoTracking/trackingSettings';
import {
  getDefaultWorkHours,
  getWorkHourConfig,
  saveDefaultWorkHourConfig,
  saveWorkHourConfig,
} from '../../domain/workHours/workHours';
import { t } from '../../localization/translations';
import { StoreEvents } from '../../store/storeEvents';
import { startDebouncedSync } from '../../store/syncActions';
import { offerUndo } from '../../ui/toasts';
import { isSameSchedule } from '../workHours/scheduleEdits';

const sync = () => StoreEvents.onDispatchAction(startDebouncedSync());

/** Who no longer keeps to the schedule begins again with the usual one, and may take the former one back. */
export function trackOnlyInsideWorkHours(isOnlyInside: boolean): void {
  const former = getWorkHourConfig();
  if (isOnlyInside) {
    if (isWorkHourTripClassificationActive()) {
      saveTrackingSettings(CategorisationStrategy.PREVIOUS_TRIP);
    }
  } else if (!isSameSchedule(former.weekSchedule, getDefaultWorkHours().weekSchedule)) {
    saveDefaultWorkHourConfig();
    offerUndo(t('settings.work_hours.schedule_was_reset'), () => {
      saveWorkHourConfig(former);
      sync();
    });
  }
  saveWorkHourConfig({ enableAutoTrackingOutsideHours: !isOnlyInside });
  sync();
}
