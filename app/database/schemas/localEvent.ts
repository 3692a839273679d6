import type { RecordOf } from '../recordTypes';
import { defineSchema } from './defineSchema';
import { LOCAL_EVENT_SCHEMA_NAME } from './schemaNames';

export const LocalEventSchema = defineSchema({
  name: LOCAL_EVENT_SCHEMA_NAME,
  primaryKey: 'id',
  properties: {
    id: { type: 'text' },
    userId: { type: 'text', optional: true },
    type: { type: 'text' },
    timestamp: { type: 'date' },
    /** Other events are removed after 30 days. */
    isPermanent: { type: 'bool', default: false },
    data: { type: 'textMap' },
  },
});

export type LocalEventRecord = RecordOf<typeof LocalEventSchema>;
