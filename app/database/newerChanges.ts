import type { RecordValues } from './recordTypes';
import { ChangeDAO } from './userDatabase';

/**
 * Takes from the records of a sync answer what the phone has changed since the request was made: the server did not know
 * of it yet, and the older value would overwrite the edit here and, with the next request, at the server.
 */
export function leaveOutNewerChanges<T>(
  schemaName: string,
  records: readonly RecordValues<T>[],
  requestedAt: Date,
): RecordValues<T>[] {
  const changes = ChangeDAO().getAll('type == $0 AND updatedAt >= $1', schemaName, requestedAt);
  const changedAttributes = new Map<unknown, Set<string>>();
  for (const { objectId, attribute } of changes) {
    changedAttributes.set(objectId, (changedAttributes.get(objectId) ?? new Set()).add(attribute));
  }
  return records.flatMap((record) => {
    const changed = changedAttributes.get((record as { id?: unknown }).id);
    if (!changed) {
      return [record];
    }
    return changed.has('all') || changed.has('deletedAt') ? [] : [omit(record, changed)];
  });
}

function omit<T>(record: RecordValues<T>, changed: Set<string>): RecordValues<T> {
  const isKept = ([name]: [string, unknown]) =>
    // A vehicle's unit comes from its country.
    !changed.has(name) && !(name === 'distanceUnit' && changed.has('countryId'));
  return Object.fromEntries(Object.entries(record).filter(isKept)) as RecordValues<T>;
}
