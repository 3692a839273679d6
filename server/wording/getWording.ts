import type { Records } from '../sync/records';
import { Wording } from './wording';

/** The words, numbers and dates of an account; British English for a stranger. */
export function getWording(records: Records, userId?: string): Wording {
  const { locale, countryId } = (userId && records.get(userId, 'user', userId)) || {};
  return new Wording(`${locale || 'en'}`, `${countryId || 'GB'}`);
}
