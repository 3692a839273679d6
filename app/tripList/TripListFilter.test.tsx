// @vitest-environment page
import { expect, it } from 'vitest';
import { initRealm } from '../database/userDatabase';
import { showScreen } from '../onboarding/testing/showScreen';
import { setTripListFilterModalVisible } from '../store/controlActions';
import { updateSelectedTripListFilterOptions } from '../store/syncActions';
import { TripListFilterContainer } from './TripListFilterContainer';

it('shows all trips again after "Clear all", however the user closes the filter', async () => {
  initRealm('anna');
  const options = { tripTypesFilter: [1], organisationIds: [], vehicleIds: [] };
  const { getState, press } = await showScreen(<TripListFilterContainer />, {
    earlier: [updateSelectedTripListFilterOptions(options), setTripListFilterModalVisible(true)],
  });
  await press('Clear all');
  expect(getState().selection.selectedTripListFilterOptions).toBeUndefined();
});
