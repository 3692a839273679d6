import { useDispatch, useSelector } from 'react-redux';
import { saveTrackingSettings } from '../../autotracking/saveTrackingSettings';
import { saveWorkHourConfig } from '../../domain/workHours/workHours';
import { t } from '../../localization/translations';
import { isCurrentRoute } from '../../navigation/navigation';
import { RouteNames } from '../../navigation/routeNames';
import { setWorkHoursModalVisible } from '../../store/controlActions';
import type { Dispatch } from '../../store/dispatch';
import { isSheetOpen } from '../../store/slices/sheetsSlice';
import { logWorkHoursClosed } from '../../telemetry/events';
import { toast } from '../../ui/toasts';
import { useUser } from '../../ui/useRecords';
import { useWorkHourConfig } from './useWorkHourConfig';
import { type WorkHourChanges, WorkHours } from './WorkHours';

export function WorkHoursContainer() {
  const dispatch = useDispatch<Dispatch>();
  const visible = useSelector(isSheetOpen('workHours'));
  const { data: user } = useUser();
  const config = useWorkHourConfig();
  const hideWorkHours = () => {
    if (visible) {
      logWorkHoursClosed();
      dispatch(setWorkHoursModalVisible(false));
    }
  };
  const save = (changes: Partial<WorkHourChanges>) => {
    saveWorkHourConfig(changes);
    // If the user came from the inbox, they want new trips to get their type from these hours.
    if (isCurrentRoute(RouteNames.Home)) {
      saveTrackingSettings('work_hours');
      toast.show(t('home_cards.work_hours.enabled_confirmation_toast'), { type: 'customToast', data: {} });
    }
    hideWorkHours();
  };
  return (
    <WorkHours visible={visible} config={config} countryId={user?.countryId} onSave={save} onClose={hideWorkHours} />
  );
}
