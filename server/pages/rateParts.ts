import { TRIP_TYPES, TRIP_TYPES_USA, TripTypeId } from '../../app/database/tripCodes';
import { getCurrencyId, getDistanceUnit } from '../../app/localization/countries';
import { describeBand } from '../reimbursement/describeBand';
import type { Payment } from '../reimbursement/paymentHistory';
import type { StandardRate } from '../reimbursement/standardRates';
import type { Wording } from '../wording/wording';
import { type Html, html } from './html';
import type { Visitor } from './personalPages';

/** What was saved, and from when on it counts. */
export function createPayments(payments: readonly Payment[], { countryId, wording }: Visitor): Html {
  const countryName = wording.country(countryId);
  const describe = ({ since, method, amounts }: Payment) =>
    amounts.length > 0
      ? amounts.map(
          ([type, amount]) =>
            html`<div>${amounts.length > 1 && html`<small>${wording.tripType(type)}</small> `}${describeRate(amount, countryId, wording, since)}</div>`,
        )
      : wording.t(`setup.reimbursement.rates.${method === 'none' ? 'none' : 'standard'}.title`, { countryName });
  return html`${
    payments.length > 0 &&
    html`<dl class="rows">${payments.map(
      (payment) =>
        html`<div><dt>${wording.t('pages.rates.since', { day: wording.day(payment.since) })}</dt><dd>${describe(payment)}</dd></div>`,
    )}</dl>`
  }`;
}

export const describeRate = (amount: number, countryId: string, wording: Wording, day?: string) =>
  wording.rateFor(amount, getCurrencyId(countryId, day) ?? 'EUR', getDistanceUnit(countryId) ?? 'km');

/** What the tax office allows today, band by band. */
export function createStandardRates(allRates: readonly StandardRate[], { countryId, wording }: Visitor): Html {
  const rates = allRates.filter(({ tripTypeId }) => getPaidTypes(countryId).includes(tripTypeId));
  const [first] = rates;
  return html`<h2>${wording.t('setup.reimbursement.rates.standard.title', { countryName: wording.country(countryId) })}</h2>
    ${
      first
        ? html`<dl class="rows">${rates.map(
            (rate) =>
              html`<div><dt>${wording.tripType(rate.tripTypeId)} <small>${describeBand(rate, wording)}</small></dt><dd>${describeRate(rate.amount, countryId, wording)}</dd></div>`,
          )}</dl>
          <p class="quiet">${describePeriod(first, wording)}</p>`
        : html`<p>${wording.t('setup.reimbursement.no_standard_rates')}</p>`
    }`;
}

/** A rate that the country hasn't renewed for this tax year may still change. */
function describePeriod({ since = '', dateMin, dateMax }: StandardRate, wording: Wording): string {
  return since < dateMin
    ? wording.t('pages.rates.since', { day: wording.day(since) })
    : wording.t('setup.reimbursement.tax_date_range', {
        taxYearStart: wording.day(dateMin),
        taxYearEnd: wording.day(dateMax),
      });
}

/** Business first. */
export function getPaidTypes(countryId: string): number[] {
  const types: readonly number[] = countryId === 'US' ? TRIP_TYPES_USA : TRIP_TYPES;
  return types.filter((type) => type !== TripTypeId.PRIVATE).sort();
}
