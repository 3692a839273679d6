import { createChangeEvent } from '../database/changeEvent';
import type { LiveRecord } from '../database/engine/types';
import type { RecordTypes } from '../database/recordTypes';
import type { ChangeRecord } from '../database/schemas/change';
import { TRIP_SCHEMA_NAME } from '../database/schemas/schemaNames';
import { ChangeDAO } from '../database/userDatabase';
import { log } from '../foundation/log';

/**
 * Notes that the server has to learn these attributes of a record, or without a list the whole record. Asks for no sync:
 * callers do that when they have written everything.
 */
export function saveChanges(type: keyof RecordTypes, objectId: string, attributes: readonly string[] = ['all']): void {
  for (const attribute of attributes) {
    ChangeDAO().update(createChangeEvent(type, objectId, attribute));
  }
}

/** How many rows wait for the server. */
export function getChangeCount(): number {
  return ChangeDAO().getAllActive().length;
}

/** After a sync, with the time at which its request was begun: rows written since then were not sent. */
export function deleteSyncChangesBeforeDate(date: Date): void {
  log('delete all changes updated before: ', date);
  ChangeDAO().findAndDeleteAllHard('updatedAt < $0', date);
}

/** The rows that have to go together with trips that leave the phone for good. */
export function getTripChangesToBeDeleted(tripIds: readonly string[]): LiveRecord<ChangeRecord>[] {
  const ids = new Set(tripIds);
  return [...ChangeDAO().getAll('type == $0', TRIP_SCHEMA_NAME)].filter(({ objectId }) => ids.has(objectId));
}
