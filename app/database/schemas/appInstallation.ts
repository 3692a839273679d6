import type { RecordOf } from '../recordTypes';
import { defineSchema } from './defineSchema';
import { APP_INSTALLATION_SCHEMA_NAME } from './schemaNames';

export const AppInstallationSchema = defineSchema({
  name: APP_INSTALLATION_SCHEMA_NAME,
  primaryKey: 'id',
  properties: {
    id: { type: 'text' },
    pushToken: { type: 'text', optional: true },
    uniqueDeviceId: { type: 'text' },
    phoneModel: { type: 'text', optional: true },
    phoneOs: { type: 'text', optional: true },
    locale: { type: 'text', optional: true },
    notificationsEnabledAt: { type: 'date', optional: true },
    autoTrackingState: { type: 'text', default: 'off' },
    autoTrackingPausedAt: { type: 'date', optional: true },
    autoTrackingPausedUntil: { type: 'date', optional: true },
    latestLaunchAt: { type: 'date' },
    firebaseAppInstanceId: { type: 'text', optional: true },
    updatedAt: { type: 'date' },
    deletedAt: { type: 'date', optional: true },
  },
});

export type AppInstallationRecord = RecordOf<typeof AppInstallationSchema>;

export const AutoTrackingState = {
  ON: 'on',
  OFF: 'off',
  PAUSED: 'paused',
} as const;

export type AutoTrackingState = (typeof AutoTrackingState)[keyof typeof AutoTrackingState];
