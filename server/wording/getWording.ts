import type { Records } from '../sync/records';
import { describePerson } from './personWording';
import { Wording } from './wording';

/** The words, numbers and dates of a person; British English for a stranger. */
export const getWording = (records: Records, userId?: string): Wording =>
  userId ? describePerson(records, userId).wording : new Wording('en', 'GB');
