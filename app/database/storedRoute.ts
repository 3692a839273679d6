import { PackedList, type PackedRow } from './engine/packedList';
import { packList } from './engine/packedRecords';
import { createProperties, isColumn, toStored } from './engine/property';
import { unpackRoute } from './packedRoute';
import { RoutePointSchema } from './schemas/routePoint';

// With its first sync a phone gets routes as it stores them. Their numbers would be five times as long, and packing them
// would keep it busy for seven times as long as everything else.

/** A server packs routes only for an app whose points have the fields that it knows. */
export const getStoredForm = () => Object.keys(RoutePointSchema.properties).join(' ');

export interface StoredRoute {
  rows: PackedRow[];
}

/** Packs a route that has the server's flat form; `writeBytes` gives their hexadecimal digits. */
export function packForPhone(
  tripId: string,
  route: readonly unknown[],
  writeBytes: (bytes: Uint8Array) => string,
): StoredRoute {
  const points = unpackRoute(tripId, route);
  const columns = createProperties(RoutePointSchema).filter(isColumn);
  const values = columns.map((property) =>
    points.map((point) => toStored(property, point[property.name as keyof typeof point])),
  );
  return { rows: packList(columns, values).map(({ count, data, texts }) => [count, writeBytes(data), texts]) };
}

export const readStoredRoute = ({ rows }: StoredRoute) => new PackedList(RoutePointSchema, rows);
