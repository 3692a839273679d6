import { useDispatch, useSelector } from 'react-redux';
import { showAutoTrackingSettings } from '../navigation/settingsNavigation';
import { setWorkHoursPromotionModalVisible } from '../store/controlActions';
import type { Dispatch } from '../store/dispatch';
import { getSheetSubject, isSheetOpen } from '../store/slices/sheetsSlice';
import { logButtonPressedEvent } from '../telemetry/analytics';
import {
  logCategorisationScheduleOpened,
  logTrackingScheduleOpened,
  logWorkHoursPromotionDismissed,
} from '../telemetry/events';
import { WorkHoursPromotionSheet } from './WorkHoursPromotionSheet';

const ORIGIN = 'work_hours_promotion_sheet';

export function WorkHoursPromotionSheetContainer() {
  const dispatch = useDispatch<Dispatch>();
  const visible = useSelector(isSheetOpen('workHoursPromotion'));
  const mode = useSelector(getSheetSubject('workHoursPromotion'));
  const close = () => dispatch(setWorkHoursPromotionModalVisible(false));
  return (
    <WorkHoursPromotionSheet
      visible={visible}
      mode={mode}
      onShowWorkHoursSettings={() => {
        showAutoTrackingSettings(mode ? { mode, origin: ORIGIN } : undefined);
        if (mode?.startsWith('categorisation_')) {
          logCategorisationScheduleOpened(ORIGIN, mode);
        } else {
          logTrackingScheduleOpened(ORIGIN, mode);
        }
        logButtonPressedEvent('button_work_hours_promotion', mode ?? '');
        close();
      }}
      onDismiss={() => {
        // This is also called after a press on a button, which has already closed the sheet.
        if (visible) {
          logWorkHoursPromotionDismissed();
          close();
        }
      }}
    />
  );
}
