import {
  date,
  decimal,
  flag,
  type Kind,
  log,
  object,
  route,
  text,
  tripDistance,
  tripTypes,
  whole,
  wholeAsText,
} from './attributeKinds';

/** Marks what a record cannot do without. */
export const REQUIRED = Symbol('required');

/**
 * What phones may change of a record. With a third element the attribute is never empty: phones could not store the
 * record. It is the value that stands for an empty one.
 */
type AttributeRow = readonly [name: string, kind: Kind, fallback?: unknown];

interface RecordType {
  attributes: readonly AttributeRow[];
  /** Only the server makes them. */
  isMadeHere?: boolean;
  /** Phones send them and never get them back. */
  isKept?: boolean;
}

export const recordTypes: Readonly<Record<string, RecordType>> = {
  trip: {
    attributes: [
      ['distance', tripDistance, 0],
      ['startAt', date, REQUIRED],
      ['stopAt', date],
      ['startLat', decimal],
      ['startLon', decimal],
      ['stopLat', decimal],
      ['stopLon', decimal],
      ['startLocationId', text],
      ['stopLocationId', text],
      ['startLocationPlaceholder', text],
      ['stopLocationPlaceholder', text],
      ['vehicleId', text],
      ['organisationId', text],
      ['tripTypeId', whole],
      ['comment', text],
      ['routeOrigin', text],
      ['deviceId', text],
      ['routePolyline', (value) => (typeof value === 'string' && value.length < 1_000_000 ? value : undefined)],
      ['route', route],
      ['log', log],
      ['os', whole],
      ['osVersion', whole],
      ['appVersion', whole],
      ['phoneModel', text],
      ['startedBy', whole],
      ['stoppedBy', whole],
      ['reviewStatus', whole],
      ['reviewedAt', date],
      ['deletedAt', date],
    ],
  },
  location: {
    attributes: [
      ['name', text],
      ['address', text],
      ['postalDistrictString', text],
      ['countryId', text, ''],
      ['lat', decimal],
      ['lon', decimal],
      ['isPinPosition', flag],
      ['formattedAddress', text],
      ['sourceDataId', text],
      ['dataSource', text],
      ['deletedAt', date],
    ],
  },
  trackingSetting: {
    attributes: [
      ['isActive', flag, false],
      ['trackingMethod', text, REQUIRED],
      ['categorisationStrategy', text, 'previous_trip'],
      ['vehicleStrategy', text, 'previous_trip'],
      ['vehicleId', text],
      ['organisationStrategy', text, 'previous_trip'],
      ['organisationId', text],
    ],
  },
  vehicle: {
    attributes: [
      ['name', text, ''],
      ['licensePlate', text],
      ['countryId', text, ''],
      ['vehicleTypeId', whole, REQUIRED],
      ['odometerUsage', text],
      ['tripTypes', tripTypes],
      ['archivedAt', date],
      ['deletedAt', date],
    ],
  },
  organisation: {
    attributes: [
      ['name', text, ''],
      ['address', text],
      ['archivedAt', date],
      ['deletedAt', date],
    ],
  },
  odometerReading: {
    attributes: [
      ['reading', whole, 0],
      ['readAt', date, REQUIRED],
      ['vehicleId', text, REQUIRED],
      ['lat', decimal],
      ['lon', decimal],
      ['deletedAt', date],
    ],
  },
  device: {
    attributes: [
      ['alias', text, REQUIRED],
      ['proximity', text, ''],
      ['minor', whole, 0],
      ['major', whole, 0],
      ['vehicleId', text],
      ['batteryLevel', wholeAsText],
      ['firstSeenAt', date],
      ['deletedAt', date],
    ],
  },
  tag: {
    attributes: [
      ['name', text, ''],
      ['tagCategoryId', text, REQUIRED],
      ['deletedAt', date],
    ],
  },
  tagCategory: {
    attributes: [
      ['name', text, ''],
      ['organisationId', text],
      ['deletedAt', date],
    ],
  },
  tripTag: {
    attributes: [
      ['tagId', text, REQUIRED],
      ['tripId', text, REQUIRED],
      ['deletedAt', date],
    ],
  },
  user: { attributes: [['workHourSettings', object]], isMadeHere: true },
  userOnboardingStep: {
    attributes: [
      ['finishedAt', date],
      ['dismissedAt', date],
    ],
    isMadeHere: true,
  },
  appInstallation: {
    attributes: [
      ['uniqueDeviceId', text],
      ['pushToken', text],
      ['phoneModel', text],
      ['phoneOs', text],
      ['locale', text],
      ['notificationsEnabledAt', date],
      ['autoTrackingState', text],
      ['autoTrackingPausedAt', date],
      ['autoTrackingPausedUntil', date],
      ['latestLaunchAt', date],
      ['firebaseAppInstanceId', text],
      ['deletedAt', date],
    ],
    isKept: true,
  },
};
