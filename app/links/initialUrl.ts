import { links } from '../platform/links';
import { processState } from '../platform/processState';

const memory = processState(() => ({ isTaken: false }));

/**
 * The link that opened the app's screens, once: the phone goes on reporting it, and a link may start a trip or hold back
 * whatever else a person presses.
 */
export async function takeInitialUrl(): Promise<string | undefined> {
  if (memory.isTaken) {
    return undefined;
  }
  memory.isTaken = true;
  return links().getInitialUrl();
}

/** At the end of the screens. On Android the process may outlive them, and another link bring new ones. */
export function awaitNextInitialUrl(): void {
  memory.isTaken = false;
}
