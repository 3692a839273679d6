/** How often somebody may try a password before a pause. A right one ends the count. */
export const SIGN_IN_LIMIT = { count: 10, millis: 5 * 60 * 1000 };
/** How often one address may ask for what costs the server time, or room. */
export const ADDRESS_LIMIT = { count: 1000, millis: 60 * 60 * 1000 };

export const PASSWORD = { type: 'string', minLength: 6, maxLength: 1000 };

/**
 * Without control characters: addresses are written to the log, where a terminal would obey them. Nor with those that
 * nobody sees, such as marks that turn the direction of the text: with them an address looks like another.
 */
const EMAIL = /^[^\s\p{Cc}\p{Cf}@]+@[^\s\p{Cc}\p{Cf}@.]+(\.[^\s\p{Cc}\p{Cf}@.]+)+$/u;

export function isEmailAddress(text: string): boolean {
  return text.length <= 254 && EMAIL.test(text);
}
