import { beforeEach, describe, it } from 'vitest';
import { type FakeClock, installFakeClock } from '../platform/testing/fakeClock';
import { startBackgroundWork } from '../shell/backgroundWork';
import { trackingTestCases } from './trackingTestCases';

let time: FakeClock;

beforeEach(() => {
  time = installFakeClock('2024-03-05T08:00:00Z');
});

describe.each(['android', 'ios'] as const)('on %s', (os) => {
  it.each(Object.entries(trackingTestCases))('%s', async (_name, runTestCase) => {
    globalThis.jorvelaSettings = { os, osVersion: os === 'ios' ? '17.2' : 34 };
    startBackgroundWork();
    let isDone = false;
    const end = runTestCase().finally(() => {
      isDone = true;
    });
    end.catch(() => {});
    while (!isDone) {
      await time.advance(250);
    }
    await end;
  });
});
