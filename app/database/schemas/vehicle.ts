import type { RecordOf } from '../recordTypes';
import { defineSchema } from './defineSchema';
import { VEHICLE_SCHEMA_NAME } from './schemaNames';

export const VehicleSchema = defineSchema({
  name: VEHICLE_SCHEMA_NAME,
  primaryKey: 'id',
  properties: {
    id: { type: 'text' },
    name: { type: 'text' },
    licensePlate: { type: 'text', optional: true },
    countryId: { type: 'text' },
    vehicleTypeId: { type: 'int' },
    /** How often to ask for a reading: "none", "monthly", "weekly" or "daily". */
    odometerUsage: { type: 'text', optional: true },
    tripTypes: { type: 'list', of: 'TripType' },
    rates: { type: 'list', of: 'Rate' },
    distanceUnit: { type: 'text', default: 'km' },
    archivedAt: { type: 'date', optional: true },
    updatedAt: { type: 'date' },
    deletedAt: { type: 'date', optional: true },
    createdAt: { type: 'date', optional: true },
  },
});

export type VehicleRecord = RecordOf<typeof VehicleSchema>;
