import type { SqlValue } from '../../platform/sqlite.types';
import { getStoredDefault, type Property } from './property';

/** What a migration or a repair stores in required properties that have neither a value nor a default. */
const FALLBACKS_BY_TYPE = {
  text: '',
  int: 0,
  float: 0,
  bool: 0,
  date: 0,
  intList: '[]',
  textMap: '{}',
} as const;

export function getFallbackValue(property: Property): SqlValue {
  return getStoredDefault(property) ?? getFallbackOfType(property);
}

function getFallbackOfType({ definition }: Property): SqlValue {
  return definition.optional ? null : FALLBACKS_BY_TYPE[definition.type as keyof typeof FALLBACKS_BY_TYPE];
}
