import type { SqlValue } from '../../platform/sqlite.types';
import { getStoredDefault, type Property } from './property';

/** What a migration or a repair stores in required properties that have neither a value nor a default. */
const EMPTY_VALUES = {
  text: '',
  int: 0,
  float: 0,
  bool: 0,
  date: 0,
  intList: '[]',
  textMap: '{}',
} as const;

export function getEmptyValue(property: Property): SqlValue {
  return getStoredDefault(property) ?? getMissingValue(property);
}

function getMissingValue({ definition }: Property): SqlValue {
  return definition.optional ? null : EMPTY_VALUES[definition.type as keyof typeof EMPTY_VALUES];
}
