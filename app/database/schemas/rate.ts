import type { RecordOf } from '../recordTypes';
import { defineSchema } from './defineSchema';
import { RATE_SCHEMA_NAME } from './schemaNames';

export const RateSchema = defineSchema({
  name: RATE_SCHEMA_NAME,
  properties: {
    id: { type: 'int' },
    amountCents: { type: 'int', optional: true },
    tripTypeId: { type: 'int', optional: true },
    distanceMin: { type: 'int', optional: true },
    distanceMax: { type: 'int', optional: true },
    dateMin: { type: 'date', optional: true },
    dateMax: { type: 'date', optional: true },
    deletedAt: { type: 'date', optional: true },
  },
});

export type RateRecord = RecordOf<typeof RateSchema>;
