import { expect, it, vi } from 'vitest';
import { initRealm, TripDAO, VehicleDAO } from '../database/userDatabase';
import { reviewTypes } from '../domain/reviewStatus';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { notifications } from '../platform/notifications';
import { replaceService } from '../platform/service';
import { installFakeClock } from '../platform/testing/fakeClock';
import { removeOutdatedNotifications } from './localNotifications';
import { NotificationStore } from './notificationStore';

const NOW = new Date('2024-03-05T07:00:00Z');

it('removes the notifications of trips that were reviewed, reported or deleted on another phone', async () => {
  installFakeClock(NOW);
  await keyValueStorage.initialize();
  initRealm('ann');
  const vehicle = { id: 'van', name: 'Van', countryId: 'GB', vehicleTypeId: 1, distanceUnit: 'mi' };
  VehicleDAO().updateAll([vehicle, { ...vehicle, id: 'sold', archivedAt: new Date('2024-03-05T08:00:00Z') }]);
  const ended = { startAt: NOW, stopAt: NOW, vehicleId: 'van', reviewStatus: reviewTypes.FOR_REVIEW };
  const trips = [
    { id: 'recorded', vehicleId: 'van' },
    { id: 'never to be reviewed', ...ended, reviewStatus: null },
    { id: 'waits', ...ended },
    { id: 'reviewed', ...ended, reviewStatus: reviewTypes.REVIEW_DONE, reviewedAt: NOW },
    { id: 'reported', ...ended, latestReportId: 'may' },
    { id: 'of a sold car', ...ended, vehicleId: 'sold' },
    { id: 'deleted', ...ended, deletedAt: NOW },
  ];
  TripDAO().updateAll(trips);
  for (const { id } of trips) {
    NotificationStore.addTripStartNotificationId(id, `start of ${id}`);
    NotificationStore.addTripStopNotificationId(id, `end of ${id}`);
  }
  const cancelled = new Set<string>();
  replaceService(notifications, { cancel: async (id) => void cancelled.add(id) });
  removeOutdatedNotifications();
  const getCancelled = (edge: string) => trips.map(({ id }) => id).filter((id) => cancelled.has(`${edge} of ${id}`));
  expect(getCancelled('start')).toEqual(trips.slice(1).map(({ id }) => id));
  expect(getCancelled('end')).toEqual(['reviewed', 'reported', 'of a sold car', 'deleted']);

  // The next call has nothing to remove, so it must not write to the storage: this runs after every sync.
  const write = vi.spyOn(keyValueStorage, 'set');
  removeOutdatedNotifications();
  expect(write).not.toHaveBeenCalled();
});
