import { getLanguage } from '../../app/localization/languages';
import type { Records } from '../sync/records';
import { Wording } from './wording';

export interface Person {
  countryId: string;
  locale: string;
  wording: Wording;
}

/**
 * Everybody reads the language that their device asks for. Of mails and the like none does: these have that of the phone on
 * which the app was opened last; until one has told, that of the account.
 */
export function describePerson(records: Records, userId: string, askedLocale = ''): Person {
  const { countryId, locale } = records.get(userId, 'user', userId) ?? {};
  const [phone] = records
    .getAll(userId, 'appInstallation')
    .filter((installation) => installation.locale)
    .sort((a, b) => `${b.latestLaunchAt ?? ''}`.localeCompare(`${a.latestLaunchAt ?? ''}`));
  const deviceLocale = askedLocale || `${phone?.locale ?? ''}`;
  const person = { countryId: `${countryId ?? ''}`, locale: `${locale || 'en'}` };
  if (deviceLocale && getLanguage(deviceLocale) !== getLanguage(person.locale)) {
    person.locale = deviceLocale;
  }
  return { ...person, wording: new Wording(person.locale, person.countryId) };
}
