import type { PropertyDefinition } from './engine/types';
import type { RecordTypes } from './recordTypes';
import { userSchemas } from './userSchemas';

/** When the change of a whole record sends an attribute. */
export type Condition = 'filled' | 'notNull' | 'always';

interface ChangeForm<Field extends string> {
  /** The name of the record type at the server. */
  type: string;
  /** What only the server or this phone decides. */
  unsent?: readonly Field[];
  /** For a type of which people change little: all that is sent. */
  onlySent?: readonly Field[];
  /** Of fields that are sent even if they are not filled. */
  conditions?: { [Name in Field]?: Condition };
  /** Whether the id stands among the attributes too. */
  repeatsId?: true;
}

/** Of every record: its id and the time of a change have places of their own, and the server notes when it came. */
const UNSENT = ['id', 'updatedAt', 'createdAt'];

/** The record types of which the server learns. All fields of their schemas are sent but for these exceptions. */
export const changeForms: { [Name in keyof RecordTypes]?: ChangeForm<keyof RecordTypes[Name] & string> } = {
  Trip: {
    type: 'trip',
    unsent: [
      'reimbursementRate',
      'reimbursementSubunit',
      'reimbursementLines',
      'validated',
      'isRoutePatched',
      'routeVariantId',
      'problems',
      'extensionVariant',
      'inaccuracyFeedbackSubmitted',
      'latestReportId',
      'splitFromTripId',
    ],
    conditions: {
      os: 'notNull',
      osVersion: 'notNull',
      appVersion: 'notNull',
      startedBy: 'notNull',
      stoppedBy: 'notNull',
      reviewStatus: 'notNull',
    },
  },
  Location: { type: 'location', conditions: { isPinPosition: 'notNull' } },
  TrackingSetting: {
    type: 'TrackingSetting',
    unsent: ['deletedAt'],
    conditions: { isActive: 'always', vehicleId: 'always', organisationId: 'always' },
    repeatsId: true,
  },
  Vehicle: { type: 'vehicle', unsent: ['rates', 'distanceUnit'], conditions: { archivedAt: 'always' } },
  Organisation: {
    type: 'organisation',
    unsent: ['reimbursementMethod', 'canUpdate'],
    conditions: { archivedAt: 'always' },
  },
  OdometerReading: { type: 'odometerReading' },
  Device: { type: 'device' },
  User: { type: 'user', onlySent: ['workHourSettings'] },
  AppInstallation: {
    type: 'AppInstallation',
    conditions: { notificationsEnabledAt: 'always', autoTrackingPausedAt: 'always', autoTrackingPausedUntil: 'always' },
  },
  UserOnboardingStep: { type: 'userOnboardingStep', onlySent: ['finishedAt', 'dismissedAt'] },
  Tag: { type: 'tag' },
  TagCategory: { type: 'tagCategory' },
  TripTag: { type: 'tripTag' },
};

type Fields = readonly (readonly [name: string, definition: PropertyDefinition])[];

const sentFields = new Map<string, Fields>();

/** What phones send of a type, in the order of its schema. */
export function getSentFields(schemaName: string): Fields {
  const fields = sentFields.get(schemaName) ?? findSentFields(schemaName);
  sentFields.set(schemaName, fields);
  return fields;
}

function findSentFields(schemaName: string): Fields {
  const schema = userSchemas.find(({ name }) => name === schemaName);
  const form: ChangeForm<string> | undefined = changeForms[schemaName as keyof RecordTypes];
  if (!schema || !form) {
    return [];
  }
  const { unsent = [], onlySent } = form;
  const isSent = (name: string) => onlySent?.includes(name) ?? ![...UNSENT, ...unsent].includes(name);
  return Object.entries(schema.properties).filter(([name]) => isSent(name));
}
