import type { RecordOf } from '../recordTypes';
import { defineSchema } from './defineSchema';
import { TRIP_TAG_SCHEMA_NAME } from './schemaNames';

export const TripTagSchema = defineSchema({
  name: TRIP_TAG_SCHEMA_NAME,
  primaryKey: 'id',
  properties: {
    id: { type: 'text' },
    tagId: { type: 'text', indexed: true },
    tripId: { type: 'text', indexed: true },
    updatedAt: { type: 'date' },
    deletedAt: { type: 'date', optional: true },
    createdAt: { type: 'date', optional: true },
  },
});

export type TripTagRecord = RecordOf<typeof TripTagSchema>;
