import { secondsSince } from '../foundation/dates';
import type { BackgroundTaskPayload } from '../platform/backgroundTasks.types';
import { logInvalidHeadlessEvent } from '../telemetry/events';

const MAX_AGE_SECONDS = 45;

/**
 * An event of a background task may wait until the phone lets the app run. What it tells is then over, and a trip must
 * not start for it. Without a readable time it counts as fresh.
 */
export function isHeadlessEventValid(payload: BackgroundTaskPayload): boolean {
  const seconds = secondsSince(new Date(Number(payload.epoch_timestamp ?? Number.NaN)));
  if (seconds >= MAX_AGE_SECONDS) {
    logInvalidHeadlessEvent(payload, seconds);
    return false;
  }
  return true;
}
