import type { Statement } from 'better-sqlite3';
import type { ServerDatabase } from '../database';

/** A phone that was offline for longer sends nothing twice. */
const LIFETIME_MILLIS = 90 * 24 * 60 * 60 * 1000;

/** The request that brings a change. */
interface Arrival {
  phone: string;
  now: number;
  /** Of the log that the phone had seen. */
  seenVersion: number;
  /** Of the log after it. */
  version: number;
}

/**
 * The times of changes, none of them in the future: a clock that runs ahead would win over all later changes. Such a
 * change keeps the moment at which it first came, so that a request that comes again is no newer than it was. One that
 * arrives only after later changes of its phone is put before them, and none before an earlier one.
 */
export class ChangeTimes {
  private readonly find: Statement<[string, number], number>;
  private readonly findEarlier: Statement<[string, number], number>;
  private readonly findLater: Statement<[string, number, number], number | null>;

  constructor(private readonly database: ServerDatabase) {
    this.find = database
      .prepare<[string, number], number>('SELECT received_at FROM future_change WHERE phone = ? AND phone_time = ?')
      .pluck();
    this.findEarlier = database
      .prepare<[string, number], number>(
        'SELECT received_at FROM future_change WHERE phone = ? AND phone_time < ? ORDER BY phone_time DESC LIMIT 1',
      )
      .pluck();
    // Whoever had seen the later change has a clock that was set back.
    this.findLater = database
      .prepare<[string, number, number], number | null>(
        `SELECT min(received_at - phone_time) FROM future_change
         WHERE phone = ? AND phone_time > ? AND version > ?`,
      )
      .pluck();
    database.prepare('DELETE FROM future_change WHERE received_at < ?').run(Date.now() - LIFETIME_MILLIS);
  }

  settle(phoneTime: number, { phone, now, seenVersion, version }: Arrival): number {
    const receivedAt = this.find.get(phone, phoneTime);
    if (receivedAt !== undefined) {
      return receivedAt;
    }
    const time = Math.max(
      Math.min(phoneTime, now, phoneTime + (this.findLater.get(phone, phoneTime, seenVersion) ?? 0)),
      this.findEarlier.get(phone, phoneTime) ?? 0,
    );
    if (phoneTime > now) {
      this.database
        .prepare('INSERT INTO future_change (phone, phone_time, received_at, version) VALUES (?, ?, ?, ?)')
        .run(phone, phoneTime, time, version);
    }
    return time;
  }
}
