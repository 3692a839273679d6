import { links } from '../platform/links';
import { processState } from '../platform/processState';

const memory = processState(() => ({ isTaken: false }));

/**
 * The link that started the app, once: the phone goes on reporting it, and a link may start a trip or hold back whatever
 * else a person presses.
 */
export async function takeInitialUrl(): Promise<string | undefined> {
  if (memory.isTaken) {
    return undefined;
  }
  memory.isTaken = true;
  return links().getInitialUrl();
}
