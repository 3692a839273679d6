import { beforeEach, expect, it } from 'vitest';
import { initRealm, TripDAO } from '../database/userDatabase';
import { RouteOrigin, reviewTypes } from '../domain/reviewStatus';
import { setMostRecentTripsForReview } from './addTripsToInbox';

const { FOR_REVIEW, REVIEW_DONE } = reviewTypes;

beforeEach(() => {
  initRealm('anna');
  const create = (id: string, day: number, values = {}) =>
    TripDAO().update({
      ...{ id, routeOrigin: 'android_gps', reviewStatus: REVIEW_DONE },
      ...{ startAt: new Date(2024, 0, day), stopAt: new Date(2024, 0, day), ...values },
    });
  create('oldest', 1);
  create('older', 2);
  create('reported', 3, { latestReportId: 'january' });
  create('by hand', 4, { routeOrigin: RouteOrigin.DIRECTIONS_SERVICE });
  create('newest', 5);
  create('running', 6, { stopAt: null });
});

it.each([
  [2, ['newest', 'older']],
  [0, []],
  [-1, []],
])('puts the latest %i recorded trips back into the inbox, except those in a report', (count, ids) => {
  setMostRecentTripsForReview(count);
  const waiting = TripDAO().getAll('reviewStatus == $0', FOR_REVIEW);
  expect(waiting.map(({ id }) => id).sort()).toEqual(ids);
  expect(TripDAO().get('reported')?.latestReportId).toBe('january');
});
