import type { RecordOf } from '../recordTypes';
import { defineSchema } from './defineSchema';
import { TAG_SCHEMA_NAME } from './schemaNames';

export const TagSchema = defineSchema({
  name: TAG_SCHEMA_NAME,
  primaryKey: 'id',
  properties: {
    id: { type: 'text' },
    name: { type: 'text' },
    tagCategoryId: { type: 'text' },
    updatedAt: { type: 'date' },
    deletedAt: { type: 'date', optional: true },
    createdAt: { type: 'date', optional: true },
  },
});

export type TagRecord = RecordOf<typeof TagSchema>;
