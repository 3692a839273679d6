import { log } from '../foundation/log';
import { isAndroid } from '../foundation/platformFacts';
import { cookies } from '../platform/cookies';

/** The server's pages inside the app forget who was signed in. On iOS they do so by themselves. */
export async function clearSessionCookies(): Promise<void> {
  if (isAndroid()) {
    log('Session cookies removed', await cookies().removeSessionCookies());
  }
}
