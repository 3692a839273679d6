// @vitest-environment jsdom
import { expect, it } from 'vitest';
import { initRealm, TripDAO, VehicleDAO } from '../database/userDatabase';
import { getAllTripsQuery } from '../domain/tripQueries';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { draw } from '../ui/testing/draw';
import { TripListItem } from './TripListItem';
import { createDataForTripList, type TripRow } from './tripListRows';

it('shows a trip in the unit and the currency of its own car', async () => {
  await keyValueStorage.initialize();
  initRealm('anna');
  VehicleDAO().update({ id: 'mini', name: 'Mini', countryId: 'GB', vehicleTypeId: 1, distanceUnit: 'mi' });
  const startAt = new Date('2024-03-05T08:00:00Z');
  const trip = { id: 'a', vehicleId: 'mini', distance: 6030, reimbursementSubunit: 2710 };
  TripDAO().update({ ...trip, startAt, stopAt: new Date('2024-03-05T08:20:00Z') });
  const [row] = createDataForTripList([...getAllTripsQuery('desc')], [], []) as [TripRow];
  const actions = { onItemPressed() {}, onAddReturnTripPress() {}, onAddTripPress() {} };
  const { page } = await draw(<TripListItem row={row} isHighlighted={false} isTooltipSeen {...actions} />);
  expect(page.textContent).toMatch(/2\.71.*6\.03 mi/);
});
