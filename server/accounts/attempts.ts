import type { ServerDatabase } from '../database';
import { ReadableRefusal } from '../failures';
import { ADDRESS_LIMIT, SIGN_IN_LIMIT } from './signInRules';

interface Limit {
  count: number;
  /** Counting starts anew after this time. */
  millis: number;
}

/** No limit counts for longer. */
const LIFETIME_MILLIS = 24 * 60 * 60 * 1000;
const CLEANING_MILLIS = 60 * 60 * 1000;

/** Slows down whoever tries again and again. The counts outlive a restart. */
export class Attempts {
  private cleanedAt = 0;

  constructor(private readonly database: ServerDatabase) {}

  /**
   * Counts an attempt before it is made, so that many at once count too, and refuses it beyond the limit. `subject` says
   * what is tried, and on what or by whom.
   */
  count(subject: string, limit: Limit): void {
    if (!this.tryCount(subject, limit)) {
      throw new ReadableRefusal(429, 'pages.refusals.attempts');
    }
  }

  /** Like `count`, but tells by its result whether the attempt may be made. */
  tryCount(subject: string, { count, millis }: Limit): boolean {
    const now = Date.now();
    this.forgetOld(now);
    const attempt = this.database
      // A count from the future was begun while the clock was ahead.
      .prepare(
        `INSERT INTO attempt (subject, count, started_at) VALUES (:subject, 1, :now)
         ON CONFLICT DO UPDATE SET
           count = CASE WHEN started_at > :start AND started_at <= :now THEN count + 1 ELSE 1 END,
           started_at = CASE WHEN started_at > :start AND started_at <= :now THEN started_at ELSE :now END
         RETURNING count`,
      )
      .pluck()
      .get({ subject, now, start: now - millis }) as number;
    return attempt <= count;
  }

  /** `login` has a password of its own. Gives the function that ends the count once that was right. */
  countSignIn(network: string, login: string): () => void {
    const subject = `sign-in ${network} ${login.toLowerCase()}`;
    this.count(`sign-in ${network}`, ADDRESS_LIMIT);
    this.count(subject, SIGN_IN_LIMIT);
    return () => this.forget(subject);
  }

  forget(subject: string): void {
    this.database.prepare('DELETE FROM attempt WHERE subject = ?').run(subject);
  }

  /** The subjects name people, also those who only were asked for. */
  private forgetOld(now: number): void {
    if (now - this.cleanedAt > CLEANING_MILLIS) {
      this.cleanedAt = now;
      this.database.prepare('DELETE FROM attempt WHERE started_at < ?').run(now - LIFETIME_MILLIS);
    }
  }
}
