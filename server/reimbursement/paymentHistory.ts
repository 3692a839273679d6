import { findFormerCurrency } from '../../app/localization/countries';
import type { CustomRates } from './customRates';
import { getMethodOn, listChangeDays } from './reimbursementMethods';

export interface Payment {
  /** The first day. */
  since: string;
  /** "standard", "custom" or "none". */
  method: string;
  /** The workplace's own rates for the types of trips that have one. */
  amounts: readonly (readonly [tripTypeId: number, amount: number])[];
}

/** What changed until today in how a workplace pays, the latest first. */
export function listPayments(
  organisation: Readonly<Record<string, unknown>> & { id: string },
  customRates: CustomRates,
  { countryId, tripTypeIds, today }: { countryId: string; tripTypeIds: readonly number[]; today: string },
): Payment[] {
  const read = (since: string): Payment => {
    const method = `${getMethodOn(since, organisation) ?? 'none'}`;
    const find = (type: number) =>
      method === 'custom' ? customRates.find(organisation.id, type, countryId, since)?.[0] : undefined;
    return {
      since,
      method,
      amounts: tripTypeIds.flatMap((type) => {
        const rate = find(type);
        return rate ? [[type, rate.amount] as const] : [];
      }),
    };
  };
  // An own rate goes on in the country's new currency.
  const [, currencyDay = ''] = findFormerCurrency(countryId) ?? [];
  const days = new Set([currencyDay, ...listChangeDays(organisation), ...customRates.listChangeDays(organisation.id)]);
  const getContent = ({ method, amounts }: Payment) => JSON.stringify([method, amounts]);
  return [...days]
    .filter((day) => day && day <= today)
    .sort()
    .map(read)
    .filter((payment, index, all) => getContent(payment) !== getContent(all[index - 1] ?? read('')))
    .reverse();
}
