import type { Change } from './readChange';

/** What a phone that does not know yet that a trip was split may change of all parts, and of their tags. */
const INHERITED = [
  'tripTypeId',
  'comment',
  'vehicleId',
  'organisationId',
  'reviewStatus',
  'reviewedAt',
  'deletedAt',
] as const;

/** What belongs to one end of a trip, which only the first or the last of its parts has. */
const getEndNames = (end: 'start' | 'stop') => [`${end}LocationId`, `${end}LocationPlaceholder`];

/** What the part at this position takes over from such a phone. */
export function getInheritedNames(position: number, partCount: number): readonly string[] {
  return [
    ...INHERITED,
    ...(position === 0 ? getEndNames('start') : []),
    ...(position === partCount - 1 ? getEndNames('stop') : []),
  ];
}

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
