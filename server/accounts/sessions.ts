import type { ServerDatabase } from '../database';
import { createToken, hashToken } from './secrets';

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

  /** The user whose valid credentials the header `Authorization` holds. */
  findUserId(authorization: string | undefined): string | undefined {
    const [, userId, token] = /^([\w-]{1,64}):(\w{1,128})$/.exec(authorization ?? '') ?? [];
    if (!userId || !token) {
      return undefined;
    }
    const session = this.database
      .prepare('SELECT 1 FROM session WHERE token_hash = ? AND user_id = ?')
      .get(hashToken(token), userId);
    return session ? userId : undefined;
  }

  /** Ends the session of these credentials only. */
  close(authorization: string | undefined): void {
    const token = authorization?.split(':')[1] ?? '';
    this.database.prepare('DELETE FROM session WHERE token_hash = ?').run(hashToken(token));
  }

  closeAll(userId: string): void {
    this.database.prepare('DELETE FROM session WHERE user_id = ?').run(userId);
  }
}
