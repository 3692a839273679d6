import type { FastifyInstance } from 'fastify';
import { ReadableRefusal, RefusedError } from '../failures';
import { getToday } from '../localTimes';
import type { CustomRates } from '../reimbursement/customRates';
import { getOwnStandardRates } from '../reimbursement/ownRates';
import { listPayments } from '../reimbursement/paymentHistory';
import { proposeFirstDay } from '../reimbursement/rateDays';
import { CAR } from '../reimbursement/ratesByCountry';
import { changeMethod } from '../reimbursement/reimbursementMethods';
import { getTaxYear } from '../reimbursement/standardRates';
import type { Records } from '../sync/records';
import {
  createFormerFields,
  createSavedNotice,
  type Fields,
  readChanges,
  SAVED_QUERY,
  type SavedQuery,
  showSaved,
} from './formParts';
import { html } from './html';
import type { RunOperation } from './operations';
import { sendPage } from './page';
import type { GetVisitor, Visitor } from './personalPages';
import { createFields, findErrors, getDayField, METHODS, readAmount } from './rateFields';
import { createPayments, createStandardRates, getPaidTypes } from './rateParts';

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

type FieldsOfWorkplaces = Record<string, Fields>;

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

  const readFields = ({ countryId, wording }: Visitor, { id, method }: Workplace): Fields => {
    const today = getToday(countryId);
    const rates = getPaidTypes(countryId).map((type) => [type, customRates.find(id, type, countryId, today)] as const);
    const { start } = getTaxYear(countryId, today);
    return {
      method,
      start,
      from: proposeFirstDay(customRates, id, countryId),
      ...Object.fromEntries(
        rates.map(([type, rate]) => {
          const own = method === 'custom' ? rate?.[0] : undefined;
          return [`amount${type}`, own ? wording.typedRate(own.amount) : ''];
        }),
      ),
    };
  };

  const readPayments = ({ userId, countryId }: Visitor, id: string) =>
    listPayments({ ...records.get(userId, 'organisation', id), id }, customRates, {
      countryId,
      tripTypeIds: getPaidTypes(countryId),
      today: getToday(countryId),
    });

  /** `typed` is what can't be saved yet. */
  const createPage = (
    visitor: Visitor,
    query: SavedQuery,
    typed: FieldsOfWorkplaces = {},
    errors: FieldsOfWorkplaces = {},
  ) => {
    const { userId, wording } = visitor;
    const workplaces = listWorkplaces(userId);
    const canSave = workplaces.some(({ isLocked }) => !isLocked);
    return {
      title: wording.t('settings.mileage_rates.title'),
      content: html`
        ${createSavedNotice(query, wording)}
        <form method="post" action="/rates">
          ${workplaces.map((workplace) => {
            const { id, name, isLocked } = workplace;
            const stored = readFields(visitor, workplace);
            return html`<section class="card">
              ${workplaces.length > 1 && html`<h2>${name}</h2>`}
              ${
                isLocked
                  ? html`<p>${wording.t('pages.rates.locked')}</p>`
                  : html`${createFormerFields(Object.fromEntries(Object.entries(stored).map(([field, value]) => [`${field}.${id}`, value])))}
                    ${createFields(id, visitor, { ...stored, ...typed[id] }, errors[id])}`
              }
              ${createPayments(readPayments(visitor, id), visitor)}
            </section>`;
          })}
          ${canSave && html`<button>${wording.t('buttons.save')}</button>`}
        </form>
        ${createStandardRates(getOwnStandardRates(records, userId), visitor)}`,
      wording,
    };
  };

  const saveCustomRates = ({ userId, countryId }: Visitor, id: string, { from = '', ...fields }: Fields): void => {
    for (const type of getPaidTypes(countryId)) {
      const amount = readAmount(fields[`amount${type}`]);
      if (amount === undefined && !customRates.find(id, type, countryId, getToday(countryId))) {
        // The standard rate goes on.
        continue;
      }
      const attributes = {
        // An emptied field pays nothing: otherwise a former rate would go on.
        amount: amount ?? 0,
        dateMin: from,
        dateMax: getTaxYear(countryId, from).end,
        vehicleTypeId: `${CAR}`,
        tripTypeId: `${type}`,
        countryId,
      };
      run(userId, 'rateCreate', { input: { organisationId: id, attributes } });
    }
  };

  routes.get<{ Querystring: SavedQuery }>('/rates', { schema: { querystring: SAVED_QUERY } }, async (request, reply) =>
    sendPage(reply, createPage(getVisitor(request), request.query)),
  );

  routes.post<{ Body: Fields }>('/rates', async (request, reply) => {
    const visitor = getVisitor(request);
    const { userId } = visitor;
    const workplaces = listWorkplaces(userId);
    const typed: FieldsOfWorkplaces = {};
    const errors: FieldsOfWorkplaces = {};
    const standardRates = getOwnStandardRates(records, userId);
    for (const [id, changes] of Object.entries(readWorkplaces(readChanges(request.body)))) {
      const workplace = workplaces.find((candidate) => candidate.id === id);
      if (!workplace || workplace.isLocked) {
        throw new ReadableRefusal(404, 'pages.rates.locked');
      }
      const stored = readFields(visitor, workplace);
      const fields = { ...stored, ...changes };
      if (!METHODS.some((method) => method === fields.method)) {
        throw new RefusedError(400, 'There is no such reimbursement method.');
      }
      typed[id] = fields;
      errors[id] = findErrors(visitor, fields, stored, standardRates);
    }
    if (Object.values(errors).some((found) => Object.keys(found).length > 0)) {
      return sendPage(reply.code(422), createPage(visitor, {}, typed, errors));
    }
    for (const [id, fields] of Object.entries(typed)) {
      const { method = '' } = fields;
      const organisation = records.get(userId, 'organisation', id) ?? {};
      records.update(userId, 'organisation', id, changeMethod(organisation, method, fields[getDayField(fields)] ?? ''));
      if (method === 'custom') {
        saveCustomRates(visitor, id, fields);
      }
    }
    return showSaved(reply, '/rates', ['organisation/updated']);
  });
}

/** All workplaces share a form: `method.w1` is that of the workplace `w1`. */
function readWorkplaces(body: Fields): FieldsOfWorkplaces {
  const workplaces: FieldsOfWorkplaces = {};
  for (const [field, value] of Object.entries(body)) {
    const [, name = '', id = ''] = /^(.*?)\.(.*)$/.exec(field) ?? [];
    workplaces[id] = { ...workplaces[id], [name]: value };
  }
  return workplaces;
}
