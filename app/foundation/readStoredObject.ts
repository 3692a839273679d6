import { logError } from './log';

/**
 * Treats a damaged text as missing: otherwise the app would fail at every start. `readText` may throw, for example if the
 * database couldn't be loaded.
 */
export function readStoredObject<Value extends object>(
  readText: () => string | undefined,
  context: string,
): Value | undefined {
  try {
    const value: unknown = JSON.parse(readText() || 'null');
    return typeof value === 'object' && value !== null ? (value as Value) : undefined;
  } catch (error) {
    logError(error, context);
    return undefined;
  }
}

export function readStoredList<Item>(readText: () => string | undefined, context: string): Item[] {
  const list = readStoredObject(readText, context);
  return Array.isArray(list) ? list : [];
}
