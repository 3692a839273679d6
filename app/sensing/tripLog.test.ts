import { expect, it } from 'vitest';
import { initRealm, TripDAO } from '../database/userDatabase';
import { LogItemType } from '../foundation/logItem';
import { errorReporter } from '../platform/errorReporter';
import * as TripLog from './tripLog';

const getReports = () =>
  errorReporter()
    .getLatestEvents()
    .map(({ message }) => message);

it('adds entries to the log of a trip in order, each with its type', () => {
  initRealm('anna');
  TripDAO().update({ id: 'trip' });
  const region = { minor: 1, major: 2 };
  TripLog.write('trip', LogItemType.TRIP_RESTART);
  TripLog.writeEnterRegion('trip', false, region, 'beacon');
  TripLog.writeExitRegion('trip', true, region);
  TripLog.writeStopType(0, 'trip');
  TripLog.writeStopType(99, 'trip');
  expect(
    TripDAO()
      .get('trip')
      ?.log.map(({ type, data }) => [type, data]),
  ).toEqual([
    [LogItemType.TRIP_RESTART, '{}'],
    [LogItemType.REGION_ENTER, '{"region":{"minor":1,"major":2},"device":"beacon"}'],
    [LogItemType.REGION_EXIT_FORCED, '{"region":{"minor":1,"major":2}}'],
    [LogItemType.STOP_CLICK, '{}'],
    [LogItemType.STOP_DEVICE, '{}'],
  ]);
});

it('reports an entry that it cannot write, instead of throwing an error', () => {
  TripLog.write('trip', LogItemType.DEBUG);
  expect(getReports()).toEqual([]);
  initRealm('anna');
  TripLog.write('trip', LogItemType.DEBUG);
  TripDAO().update({ id: 'trip' });
  const circle: { self?: object } = {};
  circle.self = circle;
  TripLog.write('trip', LogItemType.DEBUG, circle);
  expect(getReports()).toEqual(['LogTrip#write no trip', 'The data of a trip log entry has no JSON form']);
  expect(TripDAO().get('trip')?.log).toHaveLength(0);
});
