import { convertTripLog } from '../database/incomingTripLog';
import { unpackRoute } from '../database/packedRoute';
import type { RecordValues } from '../database/recordTypes';
import type { DeviceRecord } from '../database/schemas/device';
import type { LocationRecord } from '../database/schemas/location';
import type { OdometerReadingRecord } from '../database/schemas/odometerReading';
import type { OrganisationRecord } from '../database/schemas/organisation';
import type { RateRecord } from '../database/schemas/rate';
import type { TagRecord } from '../database/schemas/tag';
import type { TagCategoryRecord } from '../database/schemas/tagCategory';
import type { TrackingSettingRecord } from '../database/schemas/trackingSetting';
import type { TripRecord } from '../database/schemas/trip';
import type { TripTagRecord } from '../database/schemas/tripTag';
import type { UserRecord } from '../database/schemas/user';
import type { UserOnboardingStepRecord } from '../database/schemas/userOnboardingStep';
import type { VehicleRecord } from '../database/schemas/vehicle';
import { isTripExtensionVariant } from '../database/tripCodes';
import { convertLegacyWorkHourSettings, isLegacyWorkHourSettings } from '../domain/workHours/legacyWorkHours';
import { now } from '../foundation/clock';
import { getDistanceUnit } from '../localization/countries';

/** One record of the log as the server holds it. */
export interface ServerResource {
  id: string | number;
  type: string;
  attributes: Record<string, unknown>;
}

/** Turns an attribute into the value to store; `undefined` leaves what is stored. */
type Rule = (value: unknown) => unknown;
type Rules<T> = { [Name in keyof T]?: Rule };

const asIs: Rule = (value) => value;
const date: Rule = (value) => (value ? new Date(value as string) : null);
const dateIfSet: Rule = (value) => (value ? date(value) : undefined);
const decimal: Rule = (value) => (value === null ? null : Number.parseFloat(`${value}`));
const number: Rule = (value) => Number(value);
const textOrEmpty: Rule = (value) => value ?? '';
const listOrEmpty: Rule = (value) => value ?? [];

const tripRules: Rules<TripRecord> = {
  distance: asIs,
  startLocationId: asIs,
  stopLocationId: asIs,
  tripTypeId: asIs,
  comment: asIs,
  routePolyline: asIs,
  deviceId: asIs,
  validated: asIs,
  os: asIs,
  osVersion: asIs,
  appVersion: asIs,
  phoneModel: asIs,
  startedBy: asIs,
  stoppedBy: asIs,
  vehicleId: asIs,
  organisationId: asIs,
  routeOrigin: asIs,
  startLocationPlaceholder: asIs,
  stopLocationPlaceholder: asIs,
  reviewStatus: asIs,
  reimbursementRate: asIs,
  reimbursementSubunit: asIs,
  isRoutePatched: asIs,
  routeVariantId: asIs,
  latestReportId: asIs,
  splitFromTripId: asIs,
  deletedAt: date,
  startAt: date,
  stopAt: date,
  reviewedAt: date,
  createdAt: date,
  startLat: decimal,
  startLon: decimal,
  stopLat: decimal,
  stopLon: decimal,
  route: listOrEmpty,
  reimbursementLines: listOrEmpty,
  problems: listOrEmpty,
};

const locationRules: Rules<LocationRecord> = {
  address: asIs,
  countryId: asIs,
  postalDistrictString: asIs,
  name: asIs,
  isPinPosition: asIs,
  formattedAddress: asIs,
  sourceDataId: asIs,
  dataSource: asIs,
  deletedAt: date,
  createdAt: date,
  lat: decimal,
  lon: decimal,
};

const trackingSettingRules: Rules<TrackingSettingRecord> = {
  isActive: asIs,
  trackingMethod: asIs,
  categorisationStrategy: asIs,
  vehicleStrategy: asIs,
  vehicleId: asIs,
  organisationStrategy: asIs,
  organisationId: asIs,
  createdAt: date,
};

const userOnboardingStepRules: Rules<UserOnboardingStepRecord> = {
  key: asIs,
  group: asIs,
  platform: asIs,
  priority: asIs,
  finishedAt: date,
  dismissedAt: date,
};

const odometerReadingRules: Rules<OdometerReadingRecord> = {
  reading: asIs,
  vehicleId: asIs,
  readAt: dateIfSet,
  deletedAt: date,
  createdAt: date,
  lat: decimal,
  lon: decimal,
};

const vehicleRules: Rules<VehicleRecord> = {
  name: asIs,
  vehicleTypeId: asIs,
  odometerUsage: asIs,
  licensePlate: asIs,
  countryId: asIs,
  tripTypes: (value) => value ?? undefined,
  archivedAt: date,
  deletedAt: date,
  createdAt: date,
  rates: (value) => (value as Record<string, unknown>[] | null)?.map(convertRate),
};

const organisationRules: Rules<OrganisationRecord> = {
  name: textOrEmpty,
  address: textOrEmpty,
  archivedAt: date,
  deletedAt: date,
  createdAt: date,
  reimbursementMethod: asIs,
  canUpdate: asIs,
};

const userRules: Rules<UserRecord> = {
  email: asIs,
  name: asIs,
  countryId: asIs,
  authToken: asIs,
  lastSync: asIs,
  timeZone: asIs,
  locale: textOrEmpty,
  workHourSettings: convertWorkHourSettings,
  boundsCenterLat: number,
  boundsCenterLon: number,
  tripArchivalPeriodDays: number,
  boundsRadiusKm: asIs,
  deletedAt: date,
  tripsArchivedBefore: date,
  createdAt: date,
};

const tagRules: Rules<TagRecord> = { name: asIs, tagCategoryId: asIs, deletedAt: date, createdAt: date };
const tagCategoryRules: Rules<TagCategoryRecord> = {
  name: asIs,
  organisationId: asIs,
  deletedAt: date,
  createdAt: date,
};
const tripTagRules: Rules<TripTagRecord> = { tagId: asIs, tripId: asIs, deletedAt: date, createdAt: date };

const deviceRules: Rules<DeviceRecord> = {
  alias: asIs,
  proximity: asIs,
  minor: asIs,
  major: asIs,
  vehicleId: asIs,
  batteryLevel: (value) => (value ? Number.parseInt(`${value}`, 10) : undefined),
  deletedAt: dateIfSet,
  firstSeenAt: dateIfSet,
  createdAt: date,
};

/**
 * Turns the resources of a sync answer into values for `updateAll`. They hold only the attributes that came, so that
 * storing them leaves all other fields as they are.
 */
export const SyncRecordConverter = {
  trips: (resources: ServerResource[]): RecordValues<TripRecord>[] =>
    resources.map((resource) => {
      const { id, attributes } = resource;
      return {
        ...convert(resource, tripRules),
        ...(isPackedRoute(attributes.route) && { route: unpackRoute(`${id}`, attributes.route) }),
        ...convertExtensionVariant(attributes.extensionVariant),
        ...(Array.isArray(attributes.log) && { log: convertTripLog(`${id}`, attributes.log) }),
        updatedAt: now(),
      };
    }),

  locations: (resources: ServerResource[]): RecordValues<LocationRecord>[] =>
    resources.map((resource) => ({ ...convert(resource, locationRules), id: `${resource.id}` })),

  /** What was deleted at the server is never stored. */
  trackingSettings: (resources: ServerResource[]): RecordValues<TrackingSettingRecord>[] =>
    resources.filter(isNotDeleted).map((resource) => ({
      ...convert(resource, trackingSettingRules),
      ...('updated' in resource.attributes && { updatedAt: date(resource.attributes.updated) as Date }),
      id: `${resource.id}`,
    })),

  /** What was deleted at the server is never stored. */
  userOnboardingSteps: (resources: ServerResource[]): RecordValues<UserOnboardingStepRecord>[] =>
    resources
      .filter(isNotDeleted)
      .map((resource) => ({ ...convert(resource, userOnboardingStepRules), id: `${resource.id}` })),

  odometerReadings: (resources: ServerResource[]): RecordValues<OdometerReadingRecord>[] =>
    resources.map((resource) => ({ ...convert(resource, odometerReadingRules), id: `${resource.id}` })),

  vehicles: (resources: ServerResource[]): RecordValues<VehicleRecord>[] =>
    resources.map((resource) => {
      const { countryId } = resource.attributes;
      return {
        ...convert(resource, vehicleRules),
        ...(countryId ? { distanceUnit: getDistanceUnit(`${countryId}`) ?? 'km' } : undefined),
      };
    }),

  organisations: (resources: ServerResource[]) => resources.map((resource) => convert(resource, organisationRules)),
  user: (resources: ServerResource[]) => resources.map((resource) => convert(resource, userRules)),
  devices: (resources: ServerResource[]) => resources.map((resource) => convert(resource, deviceRules)),
  tags: (resources: ServerResource[]) => resources.map((resource) => convertStamped(resource, tagRules)),
  tagCategories: (resources: ServerResource[]) =>
    resources.map((resource) => convertStamped(resource, tagCategoryRules)),
  tripTags: (resources: ServerResource[]) => resources.map((resource) => convertStamped(resource, tripTagRules)),
};

function convert<T>({ id, attributes }: ServerResource, rules: Rules<T>): RecordValues<T> {
  const values: Record<string, unknown> = { id };
  for (const [name, rule] of Object.entries<Rule | undefined>(rules)) {
    const value = name in attributes ? rule?.(attributes[name]) : undefined;
    if (value !== undefined) {
      values[name] = value;
    }
  }
  return values as RecordValues<T>;
}

function convertStamped<T extends { updatedAt: Date }>(resource: ServerResource, rules: Rules<T>) {
  return { ...convert(resource, rules), updatedAt: now() };
}

function isNotDeleted({ attributes }: ServerResource): boolean {
  return !attributes.deletedAt;
}

/** The server sends a route as it got it from a phone, or as a list of points. */
function isPackedRoute(route: unknown): route is unknown[] {
  return Array.isArray(route) && typeof route[0] === 'number';
}

/** A variant that this version does not know leaves the stored one. */
function convertExtensionVariant(value: unknown): Pick<RecordValues<TripRecord>, 'extensionVariant'> {
  if (value === undefined || value === null) {
    return { extensionVariant: null };
  }
  return isTripExtensionVariant(value) ? { extensionVariant: value } : {};
}

function convertRate(rate: Record<string, unknown>): RecordValues<RateRecord> {
  const { id, amountCents, tripTypeId, distanceMin, distanceMax, dateMin, dateMax, deletedAt } = rate;
  return {
    id,
    amountCents,
    tripTypeId,
    distanceMin,
    distanceMax,
    dateMin: date(dateMin),
    dateMax: date(dateMax),
    deletedAt: date(deletedAt),
  } as RecordValues<RateRecord>;
}

function convertWorkHourSettings(value: unknown): string | null {
  if (value === null) {
    return null;
  }
  return JSON.stringify(isLegacyWorkHourSettings(value) ? convertLegacyWorkHourSettings(value) : value);
}
