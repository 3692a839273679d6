import type { RecordOf } from '../recordTypes';
import { defineSchema } from './defineSchema';
import { LOG_ITEM_SCHEMA_NAME } from './schemaNames';

export const LogItemSchema = defineSchema({
  name: LOG_ITEM_SCHEMA_NAME,
  primaryKey: 'id',
  properties: {
    id: { type: 'text' },
    time: { type: 'date' },
    type: { type: 'int' },
    /** JSON of an object. */
    data: { type: 'text' },
    deletedAt: { type: 'date', optional: true },
    trips: { type: 'backLinks', of: 'Trip', property: 'log' },
  },
});

export type LogItemRecord = RecordOf<typeof LogItemSchema>;
