import { expect, it } from 'vitest';
import { saveChanges } from '../database/changeLog';
import { initRealm, TripDAO } from '../database/userDatabase';
import { deleteArchivedTripsIfNecessary } from './archivedTrips';

it('deletes archived trips from the phone, except those that the server has not received yet', async () => {
  initRealm('anna');
  for (const [id, day] of Object.entries({ sent: '01', unsent: '02', recent: '20' })) {
    TripDAO().update({ id, startAt: new Date(`2024-01-${day}`) });
  }
  saveChanges('Trip', 'unsent');
  await deleteArchivedTripsIfNecessary({ tripsArchivedBefore: new Date('2024-01-10') });
  expect(
    TripDAO()
      .getAll()
      .map(({ id }) => id),
  ).toEqual(['unsent', 'recent']);
});
