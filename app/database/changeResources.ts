import { now } from '../foundation/clock';
import { type ChangeForm, type Condition, changeForms, UPDATED } from './changeAttributes';
import { toJSON } from './compactTime';
import type { RecordTypes } from './recordTypes';

/** One change on its way to the server. */
export interface ChangeResource {
  id: string;
  type: string;
  attributes: Record<string, unknown>;
}

/**
 * Takes a stored record, of which all filled attributes are sent, or a plain object with `id` and the attributes that
 * changed. Of those every one is sent, also when it is empty now: the server has to learn that it was cleared.
 */
export function prepForChangeSync(schemaName: string, record: object): ChangeResource {
  const form = changeForms[schemaName as keyof RecordTypes] as ChangeForm | undefined;
  if (!form) {
    throw new Error(`Records of the type "${schemaName}" are not synchronised`);
  }
  const values = record as Record<string, unknown>;
  const isWholeRecord = typeof values.getSchemaName === 'function';
  const attributes: Record<string, unknown> = {};
  for (const row of form.attributes) {
    if (row === UPDATED) {
      attributes.updated = toJSON((values.updatedAt as Date | undefined) ?? now());
      continue;
    }
    const [name, write, condition = 'filled'] = row;
    const value = values[name];
    if (isSent(value, isWholeRecord ? condition : 'always')) {
      attributes[name] = isEmpty(value) ? value : write(value as never);
    }
  }
  return { id: values.id as string, type: form.type, attributes };
}

function isSent(value: unknown, condition: Condition): boolean {
  switch (condition) {
    case 'always':
      return value !== undefined;
    case 'notNull':
      return value !== undefined && value !== null;
    case 'filled':
      return Boolean(value) && (value as { length?: number }).length !== 0;
  }
}

function isEmpty(value: unknown): boolean {
  return value === null || value === '';
}
