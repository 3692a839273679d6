import { TripTypeId } from '../../app/database/tripCodes';
import { addDays, getToday } from '../localTimes';
import type { CustomRates } from './customRates';
import { getTaxYear } from './standardRates';

const MONTH_MILLIS = 31 * 86_400_000;

/** From which people can still change how they are paid: the last tax year is declared in this one. */
export function getFirstOpenDay(countryId: string): string {
  const { start } = getTaxYear(countryId, getToday(countryId));
  return getTaxYear(countryId, addDays(start, -1)).start;
}

/** From which an own rate that is set today counts, unless its person says otherwise. */
export function proposeFirstDay(customRates: CustomRates, organisationId: string, countryId: string): string {
  const today = getToday(countryId);
  const { start } = getTaxYear(countryId, today);
  const [former] = customRates.find(organisationId, TripTypeId.BUSINESS, countryId, today) ?? [];
  if (!former) {
    return start;
  }
  // Who changes a new rate corrects it. Trips before a later one have been paid, and perhaps reported.
  const isNew = former.savedAt > Date.now() - MONTH_MILLIS;
  // With a new tax year comes a new rate.
  const earliest = former.savedAt < Date.parse(start) ? start : getFirstOpenDay(countryId);
  return isNew ? ([former.dateMin, earliest].sort()[1] ?? today) : today;
}
