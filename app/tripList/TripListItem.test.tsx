// @vitest-environment page
import { expect, it } from 'vitest';
import { initRealm, TripDAO, VehicleDAO } from '../database/userDatabase';
import { getEncodedFromPolyline } from '../domain/encodedPolylines';
import { getAllTripsQuery } from '../domain/tripQueries';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { draw } from '../ui/testing/draw';
import { TripListItem } from './TripListItem';
import { createDataForTripList, type TripRow } from './tripListRows';

/** About 1.1 km, or 0.69 miles. */
const ENCODED_ROUTE = getEncodedFromPolyline([55, 55.01].map((latitude) => ({ latitude, longitude: 12 })));

it.each([
  ['that was recorded without a gap', 'ios_gps', 693, '0.69 mi'],
  ['that was recorded with a gap', 'ios_gps', 900, '≈ 0.90 mi'],
  ['that was entered by hand', 'directions_service', 900, '≈ 0.90 mi'],
])('uses the unit and the currency of the vehicle for a trip %s', async (_, routeOrigin, distance, text) => {
  await keyValueStorage.initialize();
  initRealm('anna');
  VehicleDAO().update({ id: 'mini', name: 'Mini', countryId: 'GB', vehicleTypeId: 1, distanceUnit: 'mi' });
  const startAt = new Date('2024-03-05T08:00:00Z');
  const trip = {
    id: 'a',
    vehicleId: 'mini',
    distance,
    reimbursementSubunit: 2710,
    routeOrigin,
    routePolyline: ENCODED_ROUTE,
  };
  const comment = 'Two errands';
  TripDAO().update({ ...trip, comment, startAt, stopAt: new Date('2024-03-05T08:20:00Z') });
  const [row] = createDataForTripList([...getAllTripsQuery('desc')], [], []) as [TripRow];
  const actions = { onItemPressed() {}, onAddReturnTripPress() {}, onAddTripPress() {} };
  const { page, find } = await draw(<TripListItem row={row} isHighlighted={false} isTooltipSeen {...actions} />);
  expect(page.textContent).toContain(`2.71\u00a0/\u00a0${text}`);
  expect(find('Note').role).toBe('img');
});
