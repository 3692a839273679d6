import { expect, it, vi } from 'vitest';
import { delay } from '../foundation/asyncHelpers';
import { errorReporter } from '../platform/errorReporter';
import { locationSdk } from '../platform/locationSdk';
import { replaceService } from '../platform/service';
import { installFakeClock } from '../platform/testing/fakeClock';
import { requestTripMode } from './phoneMode';

it.each([
  ['reports nothing if the phone only answers late', 30_000, undefined, []],
  ['reports a failure even if it comes late', 30_000, new Error('broken'), ['broken']],
])('%s, and continues meanwhile', async (_case, millis, failure, expected) => {
  const time = installFakeClock('2024-03-05T08:00:00Z');
  const report = vi.fn();
  replaceService(errorReporter, { notify: report });
  const start = vi.fn(async () => ({ enabled: true }) as never);
  replaceService(locationSdk, {
    start,
    async setConfig() {
      await delay(millis);
      if (failure) {
        throw failure;
      }
      return {} as never;
    },
  });
  requestTripMode();
  await time.advance(millis - 1);
  expect(start).toHaveBeenCalledOnce();
  await time.advance(1);
  expect(report.mock.calls.map(([error]) => error.message)).toEqual(expected);
});
