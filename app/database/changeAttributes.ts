import { toJSON } from './compactTime';
import { packRoute, sortByTime } from './packedRoute';
import type { RecordTypes } from './recordTypes';
import type { LogItemRecord } from './schemas/logItem';
import type { TripTypeRecord } from './schemas/tripType';
import { TripTypeSchema } from './schemas/tripType';

/** How a value that is not null is written. */
type Form = (value: never) => unknown;

/** When the change of a whole record sends an attribute. */
export type Condition = 'filled' | 'notNull' | 'always';

type AttributeRow<T> = readonly [name: keyof T & string, form: Form, condition?: Condition];

export interface ChangeForm<T = Record<string, unknown>> {
  /** The name of the record type at the server. */
  type: string;
  /** In the order in which they are sent; `UPDATED` stands for the time of the change. */
  attributes: readonly (AttributeRow<T> | typeof UPDATED)[];
}

export const UPDATED = 'updated';

const asIs: Form = (value) => value;
const compact: Form = toJSON;
const text: Form = (value) => `${value}`;
const parsed: Form = (value) => JSON.parse(value);

/** What the server learns of each record type. */
export const changeForms: { [Name in keyof RecordTypes]?: ChangeForm<RecordTypes[Name]> } = {
  Trip: {
    type: 'trip',
    attributes: [
      ['distance', asIs],
      ['deletedAt', compact],
      ['startAt', compact],
      ['stopAt', compact],
      ['vehicleId', asIs],
      ['organisationId', asIs],
      ['startLat', text],
      ['startLon', text],
      ['stopLat', text],
      ['stopLon', text],
      ['startLocationId', asIs],
      ['stopLocationId', asIs],
      ['startLocationPlaceholder', asIs],
      ['stopLocationPlaceholder', asIs],
      ['comment', asIs],
      ['routeOrigin', asIs],
      ['tripTypeId', asIs],
      ['deviceId', asIs],
      ['routePolyline', asIs],
      ['route', packRoute],
      ['log', writeLog],
      UPDATED,
      ['os', asIs, 'notNull'],
      ['osVersion', asIs, 'notNull'],
      ['appVersion', asIs, 'notNull'],
      ['phoneModel', asIs],
      ['startedBy', asIs, 'notNull'],
      ['stoppedBy', asIs, 'notNull'],
      ['reviewStatus', asIs, 'notNull'],
      ['reviewedAt', compact],
    ],
  },
  Location: {
    type: 'location',
    attributes: [
      ['name', asIs],
      ['deletedAt', compact],
      ['address', asIs],
      ['postalDistrictString', asIs],
      ['countryId', asIs],
      ['lat', text],
      ['lon', text],
      UPDATED,
      ['isPinPosition', asIs, 'notNull'],
      ['formattedAddress', asIs],
      ['sourceDataId', asIs],
      ['dataSource', asIs],
    ],
  },
  TrackingSetting: {
    type: 'TrackingSetting',
    attributes: [
      ['id', asIs],
      ['isActive', asIs, 'always'],
      ['trackingMethod', asIs],
      ['categorisationStrategy', asIs],
      ['vehicleStrategy', asIs],
      ['vehicleId', asIs, 'always'],
      ['organisationStrategy', asIs],
      ['organisationId', asIs, 'always'],
      UPDATED,
    ],
  },
  Vehicle: {
    type: 'vehicle',
    attributes: [
      ['name', asIs],
      ['licensePlate', asIs],
      ['countryId', asIs],
      ['vehicleTypeId', asIs],
      ['odometerUsage', asIs],
      ['tripTypes', writeTripTypes],
      ['deletedAt', compact],
      ['archivedAt', compact, 'always'],
      UPDATED,
    ],
  },
  Organisation: {
    type: 'organisation',
    attributes: [['name', asIs], ['address', asIs], ['deletedAt', compact], ['archivedAt', compact, 'always'], UPDATED],
  },
  OdometerReading: {
    type: 'odometerReading',
    attributes: [
      ['readAt', compact],
      ['reading', asIs],
      ['vehicleId', asIs],
      ['lat', text],
      ['lon', text],
      ['deletedAt', compact],
      UPDATED,
    ],
  },
  Device: {
    type: 'device',
    attributes: [
      ['alias', asIs],
      ['proximity', asIs],
      ['minor', asIs],
      ['major', asIs],
      ['vehicleId', asIs],
      ['batteryLevel', text],
      ['deletedAt', compact],
      ['firstSeenAt', compact],
      UPDATED,
    ],
  },
  User: {
    type: 'user',
    attributes: [['workHourSettings', parsed], UPDATED],
  },
  AppInstallation: {
    type: 'AppInstallation',
    attributes: [
      ['pushToken', asIs],
      ['phoneModel', asIs],
      ['phoneOs', asIs],
      ['notificationsEnabledAt', compact, 'always'],
      ['locale', asIs],
      ['uniqueDeviceId', asIs],
      ['autoTrackingState', asIs],
      ['autoTrackingPausedAt', compact, 'always'],
      ['autoTrackingPausedUntil', compact, 'always'],
      ['latestLaunchAt', compact],
      ['firebaseAppInstanceId', asIs],
      UPDATED,
      ['deletedAt', compact],
    ],
  },
  UserOnboardingStep: {
    type: 'userOnboardingStep',
    attributes: [
      ['key', asIs],
      ['group', asIs],
      ['platform', asIs],
      ['priority', asIs],
      ['finishedAt', compact],
      ['dismissedAt', compact],
      ['createdAt', compact],
      UPDATED,
    ],
  },
  Tag: {
    type: 'tag',
    attributes: [['name', asIs], ['tagCategoryId', asIs], ['deletedAt', compact], UPDATED],
  },
  TagCategory: {
    type: 'tagCategory',
    attributes: [['name', asIs], ['organisationId', asIs], ['deletedAt', compact], UPDATED],
  },
  TripTag: {
    type: 'tripTag',
    attributes: [['tagId', asIs], ['tripId', asIs], ['deletedAt', compact], UPDATED],
  },
};

function writeLog(log: Iterable<LogItemRecord>): unknown[] {
  return sortByTime(log).map(({ time, type, data }) => ({ time: toJSON(time), type, data: JSON.parse(data) }));
}

/** With all stored fields, and dates in the usual ISO form. */
function writeTripTypes(tripTypes: Iterable<TripTypeRecord>): unknown[] {
  const names = Object.keys(TripTypeSchema.properties) as (keyof TripTypeRecord)[];
  return [...tripTypes].map((tripType) => Object.fromEntries(names.map((name) => [name, tripType[name]])));
}
