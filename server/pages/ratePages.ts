import type { FastifyInstance } from 'fastify';
import { TRIP_TYPES, TRIP_TYPES_USA, TripTypeId } from '../../app/database/tripCodes';
import { getCurrencyId, getDistanceUnit } from '../../app/localization/countries';
import { ReadableRefusal } from '../failures';
import { getToday } from '../localTimes';
import type { CustomRates } from '../reimbursement/customRates';
import { describeBand } from '../reimbursement/describeBand';
import { getOwnStandardRates } from '../reimbursement/ownRates';
import { CAR } from '../reimbursement/ratesByCountry';
import { changeMethod } from '../reimbursement/reimbursementMethods';
import { getTaxYear, type StandardRate } from '../reimbursement/standardRates';
import { isDay } from '../reports/periods';
import type { Records } from '../sync/records';
import type { Wording } from '../wording/wording';
import {
  createErrorMark,
  createErrorText,
  createRadios,
  createSavedNotice,
  SAVED_QUERY,
  type SavedQuery,
  showSaved,
} from './formParts';
import { type Html, html } from './html';
import type { RunOperation } from './operations';
import { sendPage } from './page';
import type { GetVisitor, Visitor } from './personalPages';

interface Services {
  records: Records;
  customRates: CustomRates;
  run: RunOperation;
}

interface Workplace {
  id: string;
  name: string;
  method: string;
  isLocked: boolean;
}

/** By the names of the fields. */
type Fields = Readonly<Record<string, string | undefined>>;

/** What somebody typed that can't be saved. */
interface Refused {
  id: string;
  body: Fields;
  errors: Fields;
}

const METHODS = ['standard', 'custom', 'none'] as const;

/** How each workplace pays for driving. */
export function serveRatePages(
  routes: FastifyInstance,
  getVisitor: GetVisitor,
  { records, customRates, run }: Services,
): void {
  const listWorkplaces = (userId: string): Workplace[] =>
    records
      .getAll(userId, 'organisation')
      .filter(({ archivedAt }) => !archivedAt)
      .map(({ id, name, reimbursementMethod, canUpdate }) => ({
        id,
        name: `${name ?? ''}`,
        method: `${reimbursementMethod ?? 'none'}`,
        isLocked: canUpdate === false,
      }));

  const readFields = (countryId: string, { id, method }: Workplace): Fields => {
    const today = getToday(countryId);
    const rates = getPaidTypes(countryId).map((type) => [type, customRates.find(id, type, countryId, today)] as const);
    return {
      // The first rate is for the whole tax year. Trips before a later one have been paid, and perhaps reported.
      from: rates[0]?.[1] ? today : getTaxYear(countryId, today).start,
      ...(method === 'custom' &&
        Object.fromEntries(rates.map(([type, rate]) => [`amount${type}`, `${rate?.[0]?.amount || ''}`]))),
    };
  };

  const createPage = (visitor: Visitor, query: SavedQuery, refused?: Refused) => {
    const { userId, countryId, wording } = visitor;
    const workplaces = listWorkplaces(userId);
    return {
      title: wording.t('settings.mileage_rates.title'),
      content: html`
        ${createSavedNotice(query, wording)}
        ${workplaces.map((workplace) => {
          const typed = refused?.id === workplace.id ? refused : undefined;
          return html`<section class="card">
            ${workplaces.length > 1 && html`<h2>${workplace.name}</h2>`}
            ${
              workplace.isLocked
                ? html`<p>${wording.t('pages.rates.locked')}</p>`
                : typed
                  ? createForm({ ...workplace, method: 'custom' }, visitor, typed.body, typed.errors)
                  : createForm(workplace, visitor, readFields(countryId, workplace))
            }
          </section>`;
        })}
        ${createStandardRates(getOwnStandardRates(records, userId), visitor)}`,
      wording,
    };
  };

  routes.get<{ Querystring: SavedQuery }>('/rates', { schema: { querystring: SAVED_QUERY } }, async (request, reply) =>
    sendPage(reply, createPage(getVisitor(request), request.query)),
  );

  routes.post<{ Params: { id: string }; Body: Record<string, string> }>('/rates/:id', async (request, reply) => {
    const visitor = getVisitor(request);
    const { userId, countryId, wording } = visitor;
    const { id } = request.params;
    const workplace = listWorkplaces(userId).find((candidate) => candidate.id === id);
    if (!workplace || workplace.isLocked) {
      throw new ReadableRefusal(404, 'pages.rates.locked');
    }
    const { method = '', from = `${readFields(countryId, workplace).from}`, ...body } = request.body;
    if (method !== 'custom') {
      run(userId, 'organisationUpdate', { input: { id, attributes: { reimbursementMethod: method } } });
      return showSaved(reply, '/rates', ['organisation/updated']);
    }
    const today = getToday(countryId);
    const { start, end } = getTaxYear(countryId, today);
    const amounts = getPaidTypes(countryId).map((type) => [type, readAmount(body[`amount${type}`])] as const);
    const errors = Object.fromEntries(
      amounts.flatMap(([type, amount], index) => {
        const isMissing = index === 0 && amount === 0;
        const error = Number.isNaN(amount) ? describeAmount(wording) : isMissing && wording.t('pages.rates.missing');
        return error ? [[`amount${type}`, error]] : [];
      }),
    );
    if (!isDay(from) || from < start || from > today) {
      errors.from = wording.t('pages.rates.wrong_day', { from: wording.day(start), to: wording.day(today) });
    }
    if (Object.keys(errors).length > 0) {
      return sendPage(reply.code(422), createPage(visitor, {}, { id, body: { ...body, from }, errors }));
    }
    const organisation = records.get(userId, 'organisation', id) ?? {};
    records.update(userId, 'organisation', id, changeMethod(organisation, method, from));
    for (const [tripTypeId, amount] of amounts) {
      // Also where it is nothing: otherwise a former rate would go on.
      const attributes = {
        amount,
        dateMin: from,
        dateMax: end,
        vehicleTypeId: `${CAR}`,
        tripTypeId: `${tripTypeId}`,
        countryId,
      };
      run(userId, 'rateCreate', { input: { organisationId: id, attributes } });
    }
    return showSaved(reply, '/rates', ['organisation/updated']);
  });
}

function createForm(
  { id, method }: Workplace,
  { countryId, wording }: Visitor,
  fields: Fields,
  errors: Fields = {},
): Html {
  const countryName = wording.country(countryId);
  const choices = METHODS.map((value) => ({
    value,
    title: wording.t(`setup.reimbursement.rates.${value}.title`, { countryName }),
    text: wording.t(`setup.reimbursement.rates.${value}.description`, { countryName }),
  }));
  const unit = getDistanceUnit(countryId) ?? 'km';
  const currency = getCurrencyId(countryId) ?? '';
  return html`<form method="post" action="/rates/${id}">
    ${createRadios('method', choices, method)}
    <div class="custom-rates">
      <div class="fields">${getPaidTypes(countryId).map(
        (type) => html`<label>${wording.t('pages.rates.custom', { type: wording.tripType(type), currency, unit })}
          <input name="amount${type}" inputmode="decimal" value="${fields[`amount${type}`] ?? ''}"${createErrorMark(errors[`amount${type}`])}>
          ${createErrorText(errors[`amount${type}`])}</label>`,
      )}
        <label>${wording.t('pages.rates.from')}
          <input type="date" name="from" value="${fields.from}"${createErrorMark(errors.from)}>
          ${createErrorText(errors.from)}</label>
      </div>
      <p class="quiet">${wording.t('pages.rates.from_help')}</p>
    </div>
    <button>${wording.t('buttons.save')}</button>
  </form>`;
}

/** What the tax office allows today, band by band. */
function createStandardRates(allRates: readonly StandardRate[], { countryId, wording }: Visitor): Html {
  const rates = allRates.filter(({ tripTypeId }) => getPaidTypes(countryId).includes(tripTypeId));
  const [first] = rates;
  const period = first && { taxYearStart: wording.day(first.dateMin), taxYearEnd: wording.day(first.dateMax) };
  const unit = getDistanceUnit(countryId) ?? 'km';
  const currency = getCurrencyId(countryId) ?? 'EUR';
  return html`<h2>${wording.t('setup.reimbursement.rates.standard.title', { countryName: wording.country(countryId) })}</h2>
    ${
      period
        ? html`<dl class="rows">${rates.map(
            (rate) =>
              html`<div><dt>${wording.tripType(rate.tripTypeId)} <small>${describeBand(rate, wording)}</small></dt><dd>${wording.rateFor(rate.amount, currency, unit)}</dd></div>`,
          )}</dl>
          <p class="quiet">${wording.t('setup.reimbursement.tax_date_range', period)}</p>`
        : html`<p>${wording.t('setup.reimbursement.no_standard_rates')}</p>`
    }`;
}

/** Business first. */
function getPaidTypes(countryId: string): number[] {
  const types: readonly number[] = countryId === 'US' ? TRIP_TYPES_USA : TRIP_TYPES;
  return types.filter((type) => type !== TripTypeId.PRIVATE).sort();
}

/** What the fields take. */
const describeAmount = (wording: Wording) =>
  wording.t('setup.reimbursement.rates.custom.invalid', { example: wording.rate(0.45) });

/** Nothing is 0. */
function readAmount(text = ''): number {
  return /^(\d{1,6}([.,]\d{1,4})?)?$/.test(text.trim()) ? Number(text.trim().replace(',', '.')) : Number.NaN;
}
