import type { RecordOf } from '../recordTypes';
import { defineSchema } from './defineSchema';
import { TRACKING_SETTING_SCHEMA_NAME } from './schemaNames';

export const TrackingSettingSchema = defineSchema({
  name: TRACKING_SETTING_SCHEMA_NAME,
  primaryKey: 'id',
  properties: {
    id: { type: 'text' },
    isActive: { type: 'bool' },
    trackingMethod: { type: 'text' },
    categorisationStrategy: { type: 'text' },
    vehicleStrategy: { type: 'text' },
    vehicleId: { type: 'text', optional: true },
    organisationStrategy: { type: 'text' },
    organisationId: { type: 'text', optional: true },
    updatedAt: { type: 'date' },
    deletedAt: { type: 'date', optional: true },
    createdAt: { type: 'date', optional: true },
  },
});

export type TrackingSettingRecord = RecordOf<typeof TrackingSettingSchema>;
