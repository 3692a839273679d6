import type { StringValueStorage } from '../database/singleValueStorage';
import { logError } from './log';

/** A text that cannot be read counts as none, or no start of the app would ever get past it. */
export function readStoredObject<Value extends object>(
  storage: StringValueStorage,
  context: string,
): Value | undefined {
  try {
    const value: unknown = JSON.parse(storage.get() ?? 'null');
    return typeof value === 'object' && value !== null ? (value as Value) : undefined;
  } catch (error) {
    logError(error, context);
    return undefined;
  }
}
