/** How often somebody may try a password before a pause. A right one ends the count. */
export const SIGN_IN_LIMIT = { count: 10, millis: 5 * 60 * 1000 };
/** How often one address may ask for what costs the server time, or room. */
export const ADDRESS_LIMIT = { count: 1000, millis: 60 * 60 * 1000 };
/** How many e-mails it may have sent to all people together: anybody can sign up with the addresses of strangers. */
export const MAIL_LIMIT = { count: 50, millis: 60 * 60 * 1000 };

export const PASSWORD = { type: 'string', minLength: 6, maxLength: 1000 };
/** Of a page that asks for a new one. */
export const PASSWORD_BODY = { type: 'object', required: ['password'], properties: { password: PASSWORD } };

/**
 * None of these is part of an address. Control characters would steer the terminal that shows the log; those that nobody
 * sees, such as marks that turn the direction of the text, make an address look like another; and with a comma and the
 * like, e-mails would go to several people.
 */
const FOREIGN = String.raw`\s\p{Cc}\p{Cf}@",;:<>()[\]\\`;
const EMAIL = new RegExp(String.raw`^[^${FOREIGN}]+@[^${FOREIGN}.]+(\.[^${FOREIGN}.]+)+$`, 'u');

export function isEmailAddress(text: string): boolean {
  return text.length <= 254 && EMAIL.test(text);
}
