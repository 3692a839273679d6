import { now } from '../foundation/clock';
import { secondsDiff } from '../foundation/dates';
import type { BackgroundTaskPayload } from '../platform/backgroundTasks.types';
import { logInvalidHeadlessEvent } from '../telemetry/events';

const MAX_AGE_SECONDS = 45;

/**
 * An event of a background task may wait until the phone lets the app run. What it tells is then over, and a trip must
 * not start for it. Without a readable time it counts as fresh. `arrivedAt`: the app itself may take long to come up.
 */
export function isHeadlessEventValid(payload: BackgroundTaskPayload, arrivedAt = now()): boolean {
  const seconds = secondsDiff(arrivedAt, new Date(Number(payload.epoch_timestamp ?? Number.NaN)));
  if (seconds >= MAX_AGE_SECONDS) {
    logInvalidHeadlessEvent(payload, seconds);
    return false;
  }
  return true;
}
