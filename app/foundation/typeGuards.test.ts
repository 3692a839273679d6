import { expect, it } from 'vitest';
import * as guards from './typeGuards';

const location = {
  uuid: 'a',
  timestamp: '2024-05-17T06:30:00.000Z',
  activity: { confidence: 100, type: 'in_vehicle' },
  coords: { latitude: 55.7, longitude: 12.6 },
};
const period = { periodStartOn: '2024-05-01', periodEndOn: '2024-05-31' };
const periodSetting = { intervalValue: 'monthly', currentPeriod: period, periods: { edges: [{ node: period }] } };
const results = { sum() {}, isEmpty() {}, filtered() {}, sorted() {} };
const listeners = { addListener() {}, removeListener() {} };

type GuardName = Exclude<keyof typeof guards, 'hasFields' | 'isOneOf'>;
const guardsByName: Record<GuardName, (value: unknown) => boolean> = { ...guards };

it.each<[GuardName, passing: unknown[], failing: unknown[]]>([
  ['isError', [new TypeError('x')], [{ message: 'x' }, 'x']],
  [
    'isErrorWithCode',
    [Object.assign(new Error('x'), { code: 'E' })],
    [Object.assign(new Error('x'), { code: 1 }), new Error('x')],
  ],
  [
    'isIBeaconMinimumArray',
    [[], [{ minor: 1, major: 2 }]],
    [[{ minor: 1, major: '2' }], [null], { minor: 1, major: 2 }],
  ],
  ['isSingleDigit', [0, 9], [10, 2.5, '5']],
  ['isDistanceUnit', ['mi', 'km'], ['m', undefined]],
  ['isValidDynamicWebViewPayload', [{ event: 'a', data: {} }], [{ event: 'a', data: '' }, { data: {} }, null]],
  [
    'isBgGeoLocation',
    [location, { ...location, coords: { ...location.coords, speed: -1 } }],
    [
      { ...location, activity: { confidence: 100, type: 'shaking' } },
      { ...location, coords: { ...location.coords, speed: '3' } },
      { ...location, coords: undefined },
      { ...location, uuid: 1 },
    ],
  ],
  ['isBgGeoLocationError', [408], ['408']],
  ['isBgGeoHeartbeat', [{ location }], [{}, location]],
  ['isBgGeoMotionActivityEvent', [{ confidence: 1, activity: 'shaking' }], [{ confidence: 1, activity: 'flying' }]],
  ['isBgGeoGeofence', [{ identifier: 'a', action: 'EXIT', location }], [{ identifier: 'a', action: 'EXIT' }]],
  [
    'isTripWithStartAndStopCoordinates',
    [{ startLat: 0, startLon: 0, stopLat: 0, stopLon: 0 }],
    [{ startLat: 0, startLon: 0 }],
  ],
  ['isLocationWithCoordinates', [{ lat: 1, lon: Number.NaN }], [{ lat: 1, lon: null }, undefined]],
  [
    'isPromotionTriggers',
    [{ date: '2024-05-17', triggers: ['a'] }],
    [
      { date: '2024-05-17', triggers: [1] },
      { date: 'soon', triggers: [] },
    ],
  ],
  [
    'isManualTripSelectStepWithNewlyCreatedLocation',
    [{ isLocationNew: false }],
    [{ isLocationNew: 'true' }, Object.create({ isLocationNew: true }), undefined],
  ],
  ['isNotificationPayload', [{}, { tripId: '42', other: 1 }], [{ tripId: 42 }, { url: undefined }, 'text']],
  [
    'isReportingOrganisationPeriodIntervals',
    [{ organisation: {} }, { organisation: { reportingPeriodSetting: periodSetting } }],
    [
      {},
      { organisation: { reportingPeriodSetting: { ...periodSetting, intervalValue: 'hourly' } } },
      { organisation: { reportingPeriodSetting: { ...periodSetting, periods: { edges: [{}] } } } },
    ],
  ],
  [
    'isReportSummaryData',
    [{ reports: { totalCount: 1, edges: [{ node: { endDate: null } }] } }],
    [{ reports: { totalCount: 1, edges: [{ node: {} }] } }, { reports: { edges: [] } }],
  ],
  ['isRealmResults', [results], [[], null]],
  ['isObservableRealmResults', [{ ...results, ...listeners }], [results, listeners]],
  ['isObservableRealmObject', [listeners], [{}]],
])('%s accepts valid values and rejects others', (name, passing, failing) => {
  const guard = guardsByName[name];
  expect(passing.map(guard)).toEqual(passing.map(() => true));
  expect(failing.map(guard)).toEqual(failing.map(() => false));
});
