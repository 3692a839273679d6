import type { RecordOf } from '../recordTypes';
import { defineSchema } from './defineSchema';
import { ORGANISATION_SCHEMA_NAME } from './schemaNames';

export const OrganisationSchema = defineSchema({
  name: ORGANISATION_SCHEMA_NAME,
  primaryKey: 'id',
  properties: {
    id: { type: 'text' },
    name: { type: 'text' },
    address: { type: 'text', optional: true },
    /** "standard", "custom" or "none". */
    reimbursementMethod: { type: 'text', optional: true },
    /** Whether the user may edit the workplace; null until the server has said so. */
    canUpdate: { type: 'bool', optional: true },
    archivedAt: { type: 'date', optional: true },
    updatedAt: { type: 'date' },
    deletedAt: { type: 'date', optional: true },
    createdAt: { type: 'date', optional: true },
  },
});

export type OrganisationRecord = RecordOf<typeof OrganisationSchema>;
