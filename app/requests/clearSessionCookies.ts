import { log } from '../foundation/log';
import { cookies } from '../platform/cookies';

/** The server's pages inside the app forget who was signed in. */
export async function clearSessionCookies(): Promise<void> {
  log('Session cookies removed', await cookies().removeSessionCookies());
}
