import { useDispatch, useSelector } from 'react-redux';
import { getShortTripTypeName } from '../domain/tripTypeNames';
import { setTripListFilterModalVisible } from '../store/controlActions';
import type { Dispatch } from '../store/dispatch';
import type { StoreState } from '../store/rootReducer';
import { isSheetOpen } from '../store/slices/sheetsSlice';
import { resetSelectedTripListFilterOptions, updateSelectedTripListFilterOptions } from '../store/syncActions';
import { logTripListFilterApplied } from '../telemetry/events';
import { useOrganisationsData, useVehiclesData } from '../ui/useRecords';
import { TripListFilter } from './TripListFilter';

export function TripListFilterContainer() {
  const dispatch = useDispatch<Dispatch>();
  const visible = useSelector(isSheetOpen('tripListFilter'));
  const options = useSelector(({ selection }: StoreState) => selection.selectedTripListFilterOptions);
  const { vehicles } = useVehiclesData();
  const { organisations } = useOrganisationsData();
  const close = () => dispatch(setTripListFilterModalVisible(false));
  const reset = () => dispatch(resetSelectedTripListFilterOptions());
  return (
    <TripListFilter
      showModal={visible}
      selectedTripTypes={options?.tripTypesFilter ?? []}
      selectedVehicleIds={options?.vehicleIds ?? []}
      selectedOrganisationIds={options?.organisationIds ?? []}
      vehicles={vehicles
        .map(({ id, name, archivedAt }) => ({ id, name, archived: archivedAt !== null }))
        .sort((a, b) => Number(a.archived) - Number(b.archived))}
      organisations={organisations}
      countryId={vehicles[0]?.countryId ?? ''}
      getTripTypeName={getShortTripTypeName}
      close={close}
      reset={reset}
      onFilterOptionsSelected={(tripTypes, organisationIds, vehicleIds) => {
        const categories = Object.entries({ trip_type: tripTypes, vehicle: vehicleIds, organisation: organisationIds })
          .filter(([, values]) => values.length > 0)
          .map(([name]) => name);
        if (categories.length > 0) {
          logTripListFilterApplied(categories);
          dispatch(
            updateSelectedTripListFilterOptions({
              tripTypesFilter: [...tripTypes],
              organisationIds: [...organisationIds],
              vehicleIds: [...vehicleIds],
            }),
          );
        } else {
          reset();
        }
        close();
      }}
    />
  );
}
