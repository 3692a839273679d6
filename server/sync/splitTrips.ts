import type { Change } from './readChange';

/** What a phone that does not know yet that a trip was split may change of both parts, and of their tags. */
export const INHERITED = [
  'tripTypeId',
  'comment',
  'vehicleId',
  'organisationId',
  'reviewStatus',
  'reviewedAt',
  'deletedAt',
] as const;

/** The trips that a trip was split into, or the copies of a tag that it had; nothing for others. */
export function getPartIds(attributes: string): readonly string[] | undefined {
  return attributes.includes('"partIds"') ? JSON.parse(attributes).partIds : undefined;
}

export function toPartChange(change: Change, id: string): Change {
  const names: readonly string[] = INHERITED;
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
