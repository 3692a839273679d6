import { turns } from '../platform/turns';
import { now } from './clock';
import { millisSince } from './dates';

/** The screen feels quick as long as nothing keeps it longer. */
const LONGEST_WORK_MILLIS = 30;

/**
 * For long work in steps. Await the function after each step: once the work has kept the screen for a while, it lets
 * everything else go first.
 */
export function createPacer(): () => Promise<void> {
  let start = now();
  return async () => {
    const elapsed = millisSince(start);
    if (elapsed >= LONGEST_WORK_MILLIS) {
      await new Promise<void>((resolve) => turns().next(resolve));
      start = now();
    }
  };
}
