import type { RecordOf } from '../recordTypes';
import { defineSchema } from './defineSchema';
import { LOCATION_SCHEMA_NAME } from './schemaNames';

export const LocationSchema = defineSchema({
  name: LOCATION_SCHEMA_NAME,
  primaryKey: 'id',
  properties: {
    id: { type: 'text' },
    name: { type: 'text', optional: true },
    address: { type: 'text', optional: true },
    postalDistrictString: { type: 'text', optional: true },
    countryId: { type: 'text' },
    lat: { type: 'float', optional: true },
    lon: { type: 'float', optional: true },
    isPinPosition: { type: 'bool', optional: true },
    formattedAddress: { type: 'text', optional: true },
    sourceDataId: { type: 'text', optional: true },
    dataSource: { type: 'text', optional: true },
    updatedAt: { type: 'date' },
    deletedAt: { type: 'date', optional: true },
    createdAt: { type: 'date', optional: true },
  },
});

export type LocationRecord = RecordOf<typeof LocationSchema>;
