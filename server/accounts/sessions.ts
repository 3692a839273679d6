import type { ServerDatabase } from '../database';
import { createToken, hashToken } from './secrets';
import { createLinkHashes, getDay } from './signInLinks';

/** What a phone holds after its person signed in, and sends with each request as "<userId>:<authenticationToken>". */
export interface Credentials {
  userId: string;
  authenticationToken: string;
}

/** Each phone has a session of its own, so that signing in on a second one leaves the first signed in. */
export class Sessions {
  constructor(private readonly database: ServerDatabase) {}

  open(userId: string): Credentials {
    const authenticationToken = createToken();
    this.database
      .prepare('INSERT INTO session (token_hash, user_id, created_at) VALUES (?, ?, ?)')
      .run(hashToken(authenticationToken), userId, Date.now());
    return { userId, authenticationToken };
  }

  /** The valid credentials that the header `Authorization` holds. */
  find(authorization: string | undefined): Credentials | undefined {
    const [, userId, authenticationToken] = /^([\w-]{1,64}):(\w{1,128})$/.exec(authorization ?? '') ?? [];
    if (!userId || !authenticationToken) {
      return undefined;
    }
    const hash = hashToken(authenticationToken);
    const session = this.database
      .prepare<[string, string], { linkDay: string | null }>(
        'SELECT link_day AS linkDay FROM session WHERE token_hash = ? AND user_id = ?',
      )
      .get(hash, userId);
    if (session && session.linkDay !== getDay()) {
      this.database
        .prepare('UPDATE session SET link_day = ?, link_hashes = ? WHERE token_hash = ?')
        .run(getDay(), createLinkHashes(authenticationToken), hash);
    }
    return session && { userId, authenticationToken };
  }

  /** Ends the session of these credentials only. */
  close(authorization: string | undefined): void {
    const token = authorization?.split(':')[1] ?? '';
    this.database.prepare('DELETE FROM session WHERE token_hash = ?').run(hashToken(token));
  }

  closeAll(userId: string, keptToken = ''): void {
    this.database
      .prepare('DELETE FROM session WHERE user_id = ? AND token_hash != ?')
      .run(userId, hashToken(keptToken));
  }
}
