import type { TripRecord } from '../../app/database/schemas/trip';
import type { Change } from './readChange';

/** What becomes of a trip's field when the trip is split. */
type Inheritance =
  /** Each part gets its own from the split or the server, or has none. */
  | 'own'
  /** Both parts have it. */
  | 'copied'
  /** So they do, and what a phone changes of it before it knows of the split counts for both. */
  | 'followed'
  /** The same for one part alone: what belongs to an end of the trip, or would otherwise be paid twice. */
  | 'first'
  | 'last';

/** With what only the server keeps of a trip. */
type TripField = Exclude<keyof TripRecord, 'id'> | 'extensions' | 'partIds';

const TRIP_FIELDS: Record<TripField, Inheritance> = {
  distance: 'own',
  startAt: 'own',
  stopAt: 'own',
  startLocationId: 'first',
  stopLocationId: 'last',
  startLocationPlaceholder: 'first',
  stopLocationPlaceholder: 'last',
  vehicleId: 'followed',
  tripTypeId: 'followed',
  organisationId: 'followed',
  comment: 'followed',
  startLat: 'own',
  startLon: 'own',
  stopLat: 'own',
  stopLon: 'own',
  routeOrigin: 'copied',
  route: 'own',
  routePolyline: 'own',
  reimbursementRate: 'own',
  reimbursementSubunit: 'own',
  reimbursementLines: 'own',
  deviceId: 'copied',
  validated: 'copied',
  log: 'own',
  os: 'copied',
  osVersion: 'copied',
  appVersion: 'copied',
  phoneModel: 'copied',
  startedBy: 'copied',
  stoppedBy: 'copied',
  reviewStatus: 'followed',
  reviewedAt: 'followed',
  isRoutePatched: 'copied',
  routeVariantId: 'copied',
  problems: 'copied',
  extensions: 'own',
  extensionVariant: 'own',
  inaccuracyFeedbackSubmitted: 'own',
  latestReportId: 'copied',
  splitFromTripId: 'own',
  partIds: 'own',
  updatedAt: 'own',
  deletedAt: 'followed',
  createdAt: 'own',
};

function listFields(kinds: readonly Inheritance[], position: number, partCount: number): string[] {
  const isHeld = (kind: Inheritance) =>
    kinds.includes(kind) || (kind === 'first' && position === 0) || (kind === 'last' && position === partCount - 1);
  return Object.entries(TRIP_FIELDS).flatMap(([name, kind]) => (isHeld(kind) ? name : []));
}

/** What the part at this position has of the trip. */
export const getCopiedNames = (position: number, partCount: number) =>
  listFields(['copied', 'followed'], position, partCount);

/** What it takes over later from a phone that doesn't know of the split; of the copies of a tag, whether it is deleted. */
export const getFollowedNames = (position: number, partCount: number) => listFields(['followed'], position, partCount);

/** The trips that a trip was split into, or the copies of a tag that it had; nothing for others. */
export function getPartIds(attributes: string): readonly string[] | undefined {
  return attributes.includes('"partIds"') ? JSON.parse(attributes).partIds : undefined;
}

export function toPartChange(change: Change, id: string, names: readonly string[]): Change {
  const attributes = Object.entries(change.attributes).filter(([name]) => names.includes(name));
  return { ...change, id, attributes: Object.fromEntries(attributes) };
}

/** Brought back, a trip would count beside its parts. */
export function keepDeleted(change: Change): Change {
  if (change.type !== 'trip' || !('deletedAt' in change.attributes)) {
    return change;
  }
  const { deletedAt, ...attributes } = change.attributes;
  return { ...change, attributes };
}
