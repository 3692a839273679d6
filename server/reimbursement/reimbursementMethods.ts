import { getToday } from '../localTimes';
import { getTaxYear } from './standardRates';

type Attributes = Readonly<Record<string, unknown>>;

/** How a workplace paid before a day. The earliest comes first. */
type FormerMethod = readonly [endDay: string, method: unknown];

/** "standard", "custom" or "none", as it was or is on a day such as "2024-05-31". */
export function getMethodOn(day: string, organisation: Attributes | undefined): unknown {
  const former = getFormerMethods(organisation).find(([endDay]) => day < endDay);
  return former ? former[1] : organisation?.reimbursementMethod;
}

/**
 * What changes of a workplace that is to pay in another way. The choice is for the tax year in which it is made: what an
 * older workplace paid in earlier years has been declared, and stays.
 */
export function changeMethod(organisation: Attributes, method: string, countryId: string): Attributes {
  const { start } = getTaxYear(countryId, getToday(countryId));
  const former = getFormerMethods(organisation);
  const isSettled = `${organisation.createdAt}` >= start || former.some(([endDay]) => endDay >= start);
  return {
    reimbursementMethod: method,
    ...(!isSettled && { formerMethods: [...former, [start, organisation.reimbursementMethod]] }),
  };
}

function getFormerMethods(organisation: Attributes | undefined): readonly FormerMethod[] {
  return (organisation?.formerMethods as readonly FormerMethod[] | undefined) ?? [];
}
