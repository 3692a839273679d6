import { expect, test } from 'vitest';
import { getStartTypeName, getStopTypeName, START_TYPE, STOP_TYPE } from './tripCodes';

test.each([
  [START_TYPE.MANUAL, 'Manual'],
  [START_TYPE.DEVICE, 'iBeacon'],
  [START_TYPE.MOTION, 'Motion'],
  [START_TYPE.SHORTCUT, 'Shortcut'],
  [STOP_TYPE.INACTIVITY, 'Manual'],
  [99, 'Manual'],
])('start code %i is called %s', (code, name) => {
  expect(getStartTypeName(code)).toBe(name);
});

test.each([
  [STOP_TYPE.MANUAL, 'Manual'],
  [STOP_TYPE.DEVICE, 'iBeacon'],
  [STOP_TYPE.INACTIVITY, 'Inactivity'],
  [STOP_TYPE.INACTIVITY_NOTIFICATION_BUTTON, 'Inactivity button'],
  [STOP_TYPE.SHUTDOWN, 'Manual'],
  [STOP_TYPE.MOTION, 'Motion'],
  [STOP_TYPE.SHORTCUT, 'Shortcut'],
  [99, 'Manual'],
])('stop code %i is called %s', (code, name) => {
  expect(getStopTypeName(code)).toBe(name);
});
