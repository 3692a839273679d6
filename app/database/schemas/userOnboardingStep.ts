import type { RecordOf } from '../recordTypes';
import { defineSchema } from './defineSchema';
import { USER_ONBOARDING_STEP_SCHEMA_NAME } from './schemaNames';

export const UserOnboardingStepSchema = defineSchema({
  name: USER_ONBOARDING_STEP_SCHEMA_NAME,
  primaryKey: 'id',
  properties: {
    id: { type: 'text' },
    key: { type: 'text' },
    group: { type: 'text' },
    platform: { type: 'text' },
    priority: { type: 'int' },
    finishedAt: { type: 'date', optional: true },
    dismissedAt: { type: 'date', optional: true },
    updatedAt: { type: 'date' },
    deletedAt: { type: 'date', optional: true },
    createdAt: { type: 'date', optional: true },
  },
});

export type UserOnboardingStepRecord = RecordOf<typeof UserOnboardingStepSchema>;
