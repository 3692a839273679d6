import { expect, it } from 'vitest';
import { ChangeDAO } from '../database/userDatabase';
import { http } from '../platform/http';
import { network } from '../platform/network';
import { replaceService } from '../platform/service';
import { TrackingFlow } from '../trackingState/trackingFlow';
import { addMissingPlaceholders } from './placeholders';
import { SECOND, TestDriver } from './testing/testDriver';
import { TripProvider } from './tripProvider';

it('names the ends of a trip that was recorded offline once there is a network, and tells the server', async () => {
  const driver = new TestDriver();
  await driver.signIn();
  await driver.report();
  TripProvider.startTrackingClicked('car');
  await driver.time.advance(SECOND);
  await driver.drive(1000);
  TrackingFlow.stopTracking(0);
  await driver.time.advance(SECOND);
  const trip = driver.getTrip();
  expect([trip.startLocationPlaceholder, trip.stopLocationPlaceholder]).toEqual([null, null]);
  ChangeDAO().deleteAllHard(ChangeDAO().getAll());

  replaceService(network, { isReachable: async () => true });
  replaceService(http, { fetch: () => Promise.reject(new Error('The network is slow')) });
  await addMissingPlaceholders();
  expect([trip.startLocationPlaceholder, trip.stopLocationPlaceholder]).toEqual([null, null]);

  replaceService(http, {
    async fetch(_, request) {
      const { variables } = JSON.parse(String(request?.body));
      const formattedAddress = `${variables?.coordinate.lat > 55.001 ? 'Mill Road' : 'High Street'}, Odense, Denmark`;
      return Response.json({ data: { geocodeCoordinate: { formattedAddress } } });
    },
  });
  await addMissingPlaceholders();
  expect([trip.startLocationPlaceholder, trip.stopLocationPlaceholder]).toEqual([
    'High Street, Odense',
    'Mill Road, Odense',
  ]);
  expect(
    ChangeDAO()
      .getAll()
      .map(({ objectId, attribute }) => [objectId, attribute]),
  ).toEqual([
    [trip.id, 'startLocationPlaceholder'],
    [trip.id, 'stopLocationPlaceholder'],
  ]);
});
