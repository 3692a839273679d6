import type { RecordValues } from './recordTypes';
import { ChangeDAO } from './userDatabase';

/**
 * Takes from the records of a sync answer what the phone has changed since the request was made: the server did not know
 * of it yet, and the older value would overwrite the edit here and, with the next request, at the server. `sentChanges`
 * are the ids of the rows that the request carried; times would not do, since a phone's clock can be set back.
 */
export function leaveOutNewerChanges<T>(
  schemaName: string,
  records: readonly RecordValues<T>[],
  sentChanges: ReadonlySet<string>,
): RecordValues<T>[] {
  const changedAttributes = new Map<unknown, Set<string>>();
  for (const { id, objectId, attribute } of ChangeDAO().getAllActive().filtered('type == $0', schemaName)) {
    if (!sentChanges.has(id)) {
      changedAttributes.set(objectId, (changedAttributes.get(objectId) ?? new Set()).add(attribute));
    }
  }
  return records.flatMap((record) => {
    const changed = changedAttributes.get((record as { id?: unknown }).id);
    if (!changed) {
      return [record];
    }
    return changed.has('all') || changed.has('deletedAt') ? [] : [omit(record, changed)];
  });
}

/** A trip's distance is counted in the unit of its vehicle, which comes from the country. */
const BELONGS_TO: Readonly<Record<string, string>> = {
  distanceUnit: 'countryId',
  distance: 'vehicleId',
  vehicleId: 'distance',
};

function omit<T>(record: RecordValues<T>, changed: Set<string>): RecordValues<T> {
  const isKept = ([name]: [string, unknown]) => !changed.has(name) && !changed.has(BELONGS_TO[name] ?? name);
  return Object.fromEntries(Object.entries(record).filter(isKept)) as RecordValues<T>;
}

/**
 * Whether the person has edited, since the request was made, what the answer brings. Which of the two is later only the
 * server can tell, and only as long as it knows that the phone had not seen the other one.
 */
export function hasEditedMeanwhile<T>(
  schemaName: string,
  records: readonly RecordValues<T>[],
  knownChanges: ReadonlySet<string>,
): boolean {
  const newer = ChangeDAO()
    .getAllActive()
    .filtered('type == $0', schemaName)
    .filter(({ id }) => !knownChanges.has(id));
  return newer.some(({ objectId, attribute }) =>
    records.some(
      (record) =>
        (record as { id?: unknown }).id === objectId &&
        (attribute in record || ['all', 'deletedAt'].includes(attribute)),
    ),
  );
}
