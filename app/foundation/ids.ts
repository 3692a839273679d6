const UUID = /^[0-9a-f]{8}-[0-9a-f]{4}-[1-5][0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/i;

/** From 1000 to 999999, for ids that live only on this phone. */
export function generateRandomId(): number {
  return 1000 + Math.floor(Math.random() * 999_000);
}

/** A UUID of version 1 to 5. */
export function isValidUUID(value: unknown): value is string {
  return typeof value === 'string' && UUID.test(value);
}
