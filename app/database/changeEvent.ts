import { now } from '../foundation/clock';
import { createUuid } from '../platform/uuid';
import type { RecordValues } from './recordTypes';
import type { ChangeRecord } from './schemas/change';

/** A row of the change log, not stored yet: the server has to learn this attribute of a record, or the whole record. */
export function createChangeEvent(type: string, objectId: string, attribute = 'all'): RecordValues<ChangeRecord> {
  return { id: createUuid(), updatedAt: now(), type, objectId, attribute };
}
