import type { RecordOf } from '../recordTypes';
import { defineSchema } from './defineSchema';
import { REIMBURSEMENT_LINE_SCHEMA_NAME } from './schemaNames';

export const ReimbursementLineSchema = defineSchema({
  name: REIMBURSEMENT_LINE_SCHEMA_NAME,
  properties: {
    rateId: { type: 'int', optional: true },
    distance: { type: 'int', optional: true },
    rateAmountSubunit: { type: 'int', optional: true },
    amountSubunit: { type: 'int', optional: true },
    deletedAt: { type: 'date', optional: true },
    trips: { type: 'backLinks', of: 'Trip', property: 'reimbursementLines' },
  },
});

export type ReimbursementLineRecord = RecordOf<typeof ReimbursementLineSchema>;
