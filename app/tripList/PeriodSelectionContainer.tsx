import { useDispatch, useSelector } from 'react-redux';
import { now } from '../foundation/clock';
import { daysDiff } from '../foundation/dates';
import { UserSessionRecorder } from '../rollout/userSessionRecorder';
import { setMonthModalVisible } from '../store/controlActions';
import type { Dispatch } from '../store/dispatch';
import type { StoreState } from '../store/rootReducer';
import { isSheetOpen } from '../store/slices/sheetsSlice';
import { updateSelectedTripListRange } from '../store/syncActions';
import { logTripListPeriodSelected } from '../telemetry/events';
import { useUser } from '../ui/useRecords';
import { PeriodSelection } from './PeriodSelection';
import { useYearsOverview } from './useYearsOverview';

export function PeriodSelectionContainer() {
  const dispatch = useDispatch<Dispatch>();
  const visible = useSelector(isSheetOpen('month'));
  const filterOptions = useSelector(({ selection }: StoreState) => selection.selectedTripListFilterOptions);
  const currencyOptions = useSelector(({ control }: StoreState) => control.currencyOptions);
  return (
    <PeriodSelection
      yearsOverview={useYearsOverview(visible, filterOptions)}
      showModal={visible}
      currencyOptions={currencyOptions}
      close={() => dispatch(setMonthModalVisible(false))}
      updateSelectedPeriod={(date, type) => {
        logTripListPeriodSelected(type, daysDiff(now(), date));
        UserSessionRecorder.addCustomEvent(`trip_list_jump_to_${type}`);
        dispatch(updateSelectedTripListRange(date, type));
      }}
      hasFilterOptionsApplied={filterOptions !== undefined}
      userHasArchivedTripsBefore={useUser().data?.tripsArchivedBefore}
    />
  );
}
