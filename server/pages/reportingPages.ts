import type { FastifyInstance } from 'fastify';
import type { ServerDatabase } from '../database';
import { RefusedError } from '../failures';
import { getToday } from '../localTimes';
import { getPeriod, isDay } from '../reports/periods';
import { PERIOD_UNITS, type PeriodUnit, readReportSettings, saveReportSettings } from '../reports/reportSettings';
import type { Records } from '../sync/records';
import { createRadios, createSavedNotice, SAVED_QUERY, type SavedQuery, showSaved } from './formParts';
import { html } from './html';
import { sendPage } from './page';
import type { GetVisitor } from './personalPages';

interface Services {
  database: ServerDatabase;
  records: Records;
}

const TEXT = { type: 'string', maxLength: 500 };

/** For which periods a person reports, and what their reports say beside the trips. */
export function serveReportingPages(
  routes: FastifyInstance,
  getVisitor: GetVisitor,
  { database, records }: Services,
): void {
  const schema = { querystring: SAVED_QUERY };

  routes.get<{ Querystring: SavedQuery }>('/reporting_period_settings', { schema }, async (request, reply) => {
    const { userId, countryId, wording } = getVisitor(request);
    const settings = readReportSettings(database, userId);
    const { from, to } = getPeriod(getToday(countryId), settings);
    const choices = PERIOD_UNITS.map((value) => ({ value, title: wording.t(`pages.periods.${value}`) }));
    return sendPage(reply, {
      title: wording.t('settings.reporting_periods.title'),
      content: html`
        ${createSavedNotice(request.query, wording)}
        <p>${wording.t('pages.periods.question')}</p>
        <form method="post" class="card">
          ${createRadios('periodUnit', choices, settings.periodUnit)}
          <label class="weeks">${wording.t('pages.periods.start')}
            <input type="date" name="periodStart" value="${settings.periodStart ?? getPeriod(getToday(countryId), { periodUnit: 'week' }).from}" required>
            <small>${wording.t('pages.periods.start_help')}</small></label>
          <button>${wording.t('buttons.save')}</button>
        </form>
        <p class="quiet">${wording.t('pages.periods.current', { period: wording.period(from, to) })}</p>`,
      wording,
    });
  });

  routes.post<{ Body: { periodUnit: PeriodUnit; periodStart: string } }>(
    '/reporting_period_settings',
    {
      schema: {
        body: { type: 'object', required: ['periodUnit'], properties: { periodUnit: { enum: PERIOD_UNITS } } },
      },
    },
    async (request, reply) => {
      const { userId, wording } = getVisitor(request);
      const { periodUnit, periodStart } = request.body;
      if (!isDay(periodStart)) {
        throw new RefusedError(400, wording.t('pages.periods.no_day'));
      }
      saveReportSettings(database, userId, { periodUnit, periodStart });
      return showSaved(reply, '/reporting_period_settings');
    },
  );

  routes.get<{ Querystring: SavedQuery }>('/reporting_settings', { schema }, async (request, reply) => {
    const { userId, wording } = getVisitor(request);
    const { registrationNumber, listsPersonalTrips } = readReportSettings(database, userId);
    const { address } = records.get(userId, 'user', userId) ?? {};
    return sendPage(reply, {
      title: wording.t('settings.reporting_settings.title'),
      content: html`
        ${createSavedNotice(request.query, wording)}
        <p>${wording.t('pages.reporting.text')}</p>
        <form method="post" class="card">
          <label>${wording.t('attributes.user.address')}
            <textarea name="address" rows="3" maxlength="500" autocomplete="street-address">${`${address ?? ''}`}</textarea></label>
          <label>${wording.t('attributes.user.registration_no')}
            <input name="registrationNumber" value="${registrationNumber}" maxlength="100" autocomplete="off">
            <small>${wording.t('pages.reporting.registration_help')}</small></label>
          <label><input type="checkbox" name="listsPersonalTrips" value="1"${listsPersonalTrips && html` checked`}>
            <span>${wording.t('pages.reporting.personal')}<br><small>${wording.t('pages.reporting.personal_help')}</small></span></label>
          <button>${wording.t('buttons.save')}</button>
        </form>`,
      wording,
    });
  });

  routes.post<{ Body: { address?: string; registrationNumber?: string; listsPersonalTrips?: string } }>(
    '/reporting_settings',
    { schema: { body: { type: 'object', properties: { address: TEXT, registrationNumber: TEXT } } } },
    async (request, reply) => {
      const { userId } = getVisitor(request);
      const { address = '', registrationNumber = '', listsPersonalTrips } = request.body;
      records.update(userId, 'user', userId, { address: address.replaceAll('\r', '').trim() });
      saveReportSettings(database, userId, {
        registrationNumber: registrationNumber.trim(),
        listsPersonalTrips: Boolean(listsPersonalTrips),
      });
      return showSaved(reply, '/reporting_settings');
    },
  );
}
