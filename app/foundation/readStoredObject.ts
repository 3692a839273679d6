import { logError } from './log';

/** Treats a damaged text as missing: otherwise the app would fail at every start. */
export function readStoredObject<Value extends object>(text: string | undefined, context: string): Value | undefined {
  try {
    const value: unknown = JSON.parse(text || 'null');
    return typeof value === 'object' && value !== null ? (value as Value) : undefined;
  } catch (error) {
    logError(error, context);
    return undefined;
  }
}

export function readStoredList<Item>(text: string | undefined, context: string): Item[] {
  const list = readStoredObject(text, context);
  return Array.isArray(list) ? list : [];
}
