import type { LiveRecord } from '../database/engine/types';
import type { UserRecord } from '../database/schemas/user';
import { StringValueStorage } from '../database/singleValueStorage';
import { UserDAO } from '../database/userDatabase';
import { StorageKey } from '../foundation/storageKeys';
import { getVersionName } from '../platform/buildInfo';

// A record that this version of the app cannot read would make each sync bring it again, with all that changed since. So
// syncs go on past it, and go back to before it once another version of the app runs.

const skipped = new StringValueStorage(StorageKey.SYNC_BEFORE_UNREADABLE_RECORDS);

/** A record that could not be written, as on a full disk, may well be stored the next time. */
export function isUnreadable(error: Error): boolean {
  return error instanceof TypeError || error instanceof RangeError;
}

/** Called before the person's `lastSync` moves on. Of several such syncs the first counts. */
export function passUnreadableRecords({ lastSync }: UserRecord): void {
  if (!skipped.get()) {
    skipped.set(`${getVersionName()} ${lastSync ?? ''}`);
  }
}

/** Called before the person's `lastSync` is sent. */
export function returnToUnreadableRecords(user: LiveRecord<UserRecord>): void {
  const [version, lastSync] = skipped.get()?.split(' ') ?? [];
  if (version !== undefined && version !== getVersionName()) {
    UserDAO().setValue(user, 'lastSync', lastSync || null);
    skipped.remove();
  }
}
