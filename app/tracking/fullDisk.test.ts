import { beforeEach, expect, it } from 'vitest';
import type { ObjectDatabase } from '../database/engine/types';
import { stateRealm } from '../database/stateDatabase';
import { TrackingState } from '../database/trackingState';
import { getRealm } from '../database/userDatabase';
import { appState } from '../platform/appState';
import { replaceService } from '../platform/service';
import { TrackingFlow } from '../trackingState/trackingFlow';
import { MINUTE, STILL, TestDriver } from './testing/testDriver';

let driver: TestDriver;

beforeEach(async () => {
  replaceService(appState, { getState: () => 'background' });
  driver = new TestDriver('motion');
  await driver.signIn();
  await driver.report();
});

/** Nothing can be written until the returned function is called. */
function fillDisk(): () => void {
  const databases = [getRealm(), stateRealm()] as ObjectDatabase[];
  const originals = databases.map(({ write, upsert }) => ({ write, upsert }));
  const fail = () => {
    throw new Error('The disk is full');
  };
  for (const database of databases) {
    Object.assign(database, { write: fail, upsert: fail });
  }
  return () => {
    databases.forEach((database, index) => {
      Object.assign(database, originals[index]);
    });
  };
}

async function park(): Promise<void> {
  await driver.report({ activity: STILL });
  await driver.stopDriving();
}

it('stores the end of a trip as soon as the disk has space', async () => {
  await driver.startDriving();
  await driver.drive(3000);
  await park();
  const freeDisk = fillDisk();
  await driver.time.advance(20 * MINUTE);
  expect(TrackingFlow.getCurrentState()).toBe('IDLE');
  freeDisk();
  await driver.time.advance(2 * MINUTE);
  const { stopAt, distance } = driver.getTrip();
  expect(distance).toBeGreaterThan(2900);
  expect(driver.time.now() - Number(stopAt)).toBeGreaterThan(20 * MINUTE);
});

it('records a complete drive even if the disk was full at its start', async () => {
  const freeDisk = fillDisk();
  await driver.startDriving();
  await driver.drive(12_000);
  expect(driver.getTrips()).toHaveLength(0);
  freeDisk();
  await driver.drive(3000);
  expect(TrackingState.get().currentTripId).toBe(driver.getTrip().id);
  expect(driver.getTrip().distance).toBeGreaterThan(14_700);
  await park();
  await driver.time.advance(10 * MINUTE);
  expect(driver.getTrip().toJSON()).toMatchObject({ validated: true });
  expect(driver.getTrip().stopAt).not.toBeNull();
});
