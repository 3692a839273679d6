import { getLanguage } from '../../app/localization/languages';
import type { Records } from '../sync/records';
import { Wording } from './wording';

export interface UserLocale {
  countryId: string;
  locale: string;
  wording: Wording;
}

/**
 * Returns the country, the language and the wording of a user. Pages have the language that the device asks for. Emails
 * have the language of the phone on which the app was last opened, or that of the account if no phone has reported one.
 */
export function getUserLocale(records: Records, userId: string, askedLocale = ''): UserLocale {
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
