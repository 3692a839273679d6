import type { RecordOf } from '../recordTypes';
import { defineSchema } from './defineSchema';
import { TRACKING_STATE_SCHEMA_NAME } from './schemaNames';

export const TrackingStateSchema = defineSchema({
  name: TRACKING_STATE_SCHEMA_NAME,
  primaryKey: 'id',
  properties: {
    id: { type: 'text' },
    currentTripId: { type: 'text', optional: true },
    tripInitiated: { type: 'bool' },
    fetchingFirstLocation: { type: 'bool' },
    finalizingTrip: { type: 'bool' },
    fetchFirstLocationRetries: { type: 'int', default: 0 },
    initiatedBy: { type: 'int', optional: true },
    startingDeviceId: { type: 'text', optional: true },
    startingVehicleId: { type: 'text', optional: true },
    startingTrigger: { type: 'text', optional: true },
    tripValidated: { type: 'bool' },
    firstInactivity: { type: 'date', optional: true },
    beaconTripInactivityRestarts: { type: 'int', default: 0 },
    version: { type: 'int', default: 9 },
  },
});

export type TrackingStateRecord = RecordOf<typeof TrackingStateSchema>;
