import * as appClock from '../foundation/clock';
import { log } from '../foundation/log';
import { getMockReturnValue } from './mockValues';

/** The time of the scenario, which a replayed drive may have moved. */
export function now(): Date {
  const mocked = getMockReturnValue('KEY_NOW');
  const time = mocked || appClock.now();
  log(`[E2E] now() - ${mocked ? 'mocked' : 'not mocked'}`, time);
  return time;
}
