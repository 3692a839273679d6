import { getLanguage } from '../../app/localization/languages';
import type { Records } from '../sync/records';
import { Wording } from './wording';

export interface Person {
  countryId: string;
  locale: string;
  wording: Wording;
}

/** Everybody reads the language of the phone that they opened the app on last; until one has told, that of the account. */
export function describePerson(records: Records, userId: string): Person {
  const { countryId, locale } = records.get(userId, 'user', userId) ?? {};
  const [phone] = records
    .getAll(userId, 'appInstallation')
    .filter((installation) => installation.locale)
    .sort((a, b) => `${b.latestLaunchAt ?? ''}`.localeCompare(`${a.latestLaunchAt ?? ''}`));
  const person = { countryId: `${countryId ?? ''}`, locale: `${locale || 'en'}` };
  if (phone && getLanguage(`${phone.locale}`) !== getLanguage(person.locale)) {
    person.locale = `${phone.locale}`;
  }
  return { ...person, wording: new Wording(person.locale, person.countryId) };
}
