import { expect, it, vi } from 'vitest';
import { initRealm, TripDAO } from '../database/userDatabase';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { notifications } from '../platform/notifications';
import { replaceService } from '../platform/service';
import { removeOutdatedNotifications } from './localNotifications';
import { NotificationStore } from './notificationStore';

const NOW = new Date('2024-03-05T07:00:00Z');

it('takes back after a sync what another phone has dealt with', async () => {
  await keyValueStorage.initialize();
  initRealm('ann');
  TripDAO().updateAll([
    { id: 'recorded' },
    { id: 'waits', stopAt: NOW },
    { id: 'reviewed', stopAt: NOW, reviewedAt: NOW },
    { id: 'deleted', stopAt: NOW, deletedAt: NOW },
  ]);
  for (const id of ['recorded', 'waits', 'reviewed', 'deleted']) {
    NotificationStore.addTripStartNotificationId(id, `start of ${id}`);
    NotificationStore.addTripStopNotificationId(id, `end of ${id}`);
  }
  const cancelled = new Set<string>();
  replaceService(notifications, { cancel: async (id) => void cancelled.add(id) });
  removeOutdatedNotifications();
  expect([...cancelled].sort()).toEqual([
    'end of deleted',
    'end of reviewed',
    'start of deleted',
    'start of reviewed',
    'start of waits',
  ]);

  // A long inbox waits through many syncs.
  const write = vi.spyOn(keyValueStorage, 'set');
  removeOutdatedNotifications();
  expect(write).not.toHaveBeenCalled();
});
