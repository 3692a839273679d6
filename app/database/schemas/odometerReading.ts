import type { RecordOf } from '../recordTypes';
import { defineSchema } from './defineSchema';
import { ODOMETER_READING_SCHEMA_NAME } from './schemaNames';

export const OdometerReadingSchema = defineSchema({
  name: ODOMETER_READING_SCHEMA_NAME,
  primaryKey: 'id',
  properties: {
    id: { type: 'text' },
    reading: { type: 'int' },
    readAt: { type: 'date' },
    vehicleId: { type: 'text' },
    lat: { type: 'float', optional: true },
    lon: { type: 'float', optional: true },
    updatedAt: { type: 'date' },
    deletedAt: { type: 'date', optional: true },
    createdAt: { type: 'date', optional: true },
  },
});

export type OdometerReadingRecord = RecordOf<typeof OdometerReadingSchema>;
