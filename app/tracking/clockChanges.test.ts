import { expect, it } from 'vitest';
import { appState } from '../platform/appState';
import { replaceService } from '../platform/service';
import { TrackingFlow } from '../trackingState/trackingFlow';
import { DRIVING, MINUTE, SECOND, STILL, TestDriver } from './testing/testDriver';

type Method = 'motion' | 'beacon';

it.each<[minutes: number, method: Method, follow: string]>([
  [-60, 'motion', 'the clock'],
  [-60, 'motion', 'the satellites'],
  [-5, 'beacon', 'the clock'],
  [-5, 'beacon', 'the satellites'],
  [5, 'motion', 'the satellites'],
  [12, 'beacon', 'the satellites'],
  [12, 'motion', 'the satellites'],
])('measures a drive on which the clock is set by %i minutes (%s), while positions follow %s', async (...values) => {
  const [minutes, method, follow] = values;
  replaceService(appState, { getState: () => 'background' });
  const driver = new TestDriver(method);
  await driver.signIn();
  await driver.report();
  await (method === 'motion' ? driver.startDriving() : driver.getIn(1));
  await driver.drive(5000);
  driver.time.setTime(new Date(driver.time.now() + minutes * MINUTE));
  const lead = follow === 'the clock' ? 0 : minutes * MINUTE;
  for (let step = 0; step < 50; step += 1) {
    await driver.time.advance(10 * SECOND);
    driver.distance += 100;
    await driver.report({ speed: 10, activity: DRIVING, time: driver.time.now() - lead });
  }
  await driver.report({ activity: STILL, time: driver.time.now() - lead });
  await (method === 'motion' ? driver.stopDriving() : driver.getOut(1));
  await driver.time.advance(10 * MINUTE);
  expect(TrackingFlow.getCurrentState()).toBe('IDLE');
  expect(driver.getTrips()).toHaveLength(1);
  const { distance, startAt, stopAt } = driver.getTrip();
  expect(Math.abs(distance - 9900)).toBeLessThan(100);
  const duration = (Number(stopAt) - Number(startAt)) / MINUTE;
  expect(Math.abs(duration - 20 - Math.max(0, minutes))).toBeLessThan(2);
});
