import type { Statement } from 'better-sqlite3';
import type { ServerDatabase } from '../database';

/** A phone that was offline for longer sends nothing twice. */
const LIFETIME_MILLIS = 90 * 24 * 60 * 60 * 1000;

/**
 * The times of changes, none of them in the future: a clock that runs ahead would win over all later changes. Such a
 * change keeps the moment at which it first came, so that a request that comes again is no newer than it was.
 */
export class ChangeTimes {
  private readonly find: Statement<[string, number], number>;

  constructor(private readonly database: ServerDatabase) {
    this.find = database
      .prepare<[string, number], number>('SELECT received_at FROM future_change WHERE phone = ? AND phone_time = ?')
      .pluck();
    database.prepare('DELETE FROM future_change WHERE received_at < ?').run(Date.now() - LIFETIME_MILLIS);
  }

  settle(phone: string, phoneTime: number, now: number): number {
    const receivedAt = this.find.get(phone, phoneTime);
    if (receivedAt !== undefined || phoneTime <= now) {
      return receivedAt ?? phoneTime;
    }
    this.database
      .prepare('INSERT INTO future_change (phone, phone_time, received_at) VALUES (?, ?, ?)')
      .run(phone, phoneTime, now);
    return now;
  }
}
