import type { Records } from '../sync/records';
import { describePerson } from './personWording';
import { Wording } from './wording';

/** The words, numbers and dates of a person, as `describePerson` chooses them; British English for a stranger. */
export const getWording = (records: Records, userId?: string, askedLocale?: string): Wording =>
  userId ? describePerson(records, userId, askedLocale).wording : new Wording('en', 'GB');
