import type { FastifyInstance } from 'fastify';
import { getAllCountries } from '../../app/localization/countries';
import type { Accounts } from '../accounts/accounts';
import type { AccountDeletion } from '../accounts/deleteAccount';
import { isEmailAddress } from '../accounts/signInRules';
import type { Records } from '../sync/records';
import type { Wording } from '../wording/wording';
import {
  createErrorMark,
  createErrorText,
  createFormerFields,
  createOptions,
  type Fields,
  readChanges,
} from './formParts';
import { html } from './html';
import type { RunOperation } from './operations';
import { sendPage } from './page';
import type { GetVisitor, Visitor } from './personalPages';

interface Services {
  accounts: Accounts;
  records: Records;
  deletion: AccountDeletion;
  run: RunOperation;
}

interface Details {
  name: string;
  email: string;
  countryId: string;
}

const FIELDS = ['name', 'email', 'countryId'] as const satisfies (keyof Details)[];

const TEXT = { type: 'string', maxLength: 1000 };
const BODY = {
  type: 'object',
  required: FIELDS,
  properties: { name: TEXT, email: TEXT, countryId: TEXT },
};

/** The details of an account, and its end. */
export function serveAccountPages(routes: FastifyInstance, getVisitor: GetVisitor, services: Services): void {
  const { accounts, records, deletion, run } = services;
  const readDetails = ({ userId, countryId }: Visitor): Details => {
    const { name, email } = records.get(userId, 'user', userId) ?? {};
    return { name: `${name ?? ''}`, email: `${email ?? ''}`, countryId };
  };

  routes.get('/users/edit', async (request, reply) => {
    const visitor = getVisitor(request);
    const details = readDetails(visitor);
    return sendPage(reply, createForm(details, details, visitor.wording));
  });

  /** The app knows by the address that follows that the details were saved. */
  routes.post<{ Body: Details & Fields }>('/users/edit', { schema: { body: BODY } }, async (request, reply) => {
    const visitor = getVisitor(request);
    const { userId, wording } = visitor;
    const stored = readDetails(visitor);
    const changes = readChanges(request.body);
    const read = (field: keyof Details) => changes[field]?.trim() ?? stored[field];
    const details = { name: read('name'), email: read('email'), countryId: read('countryId') };
    const refuse = (reason: string) => sendPage(reply.code(422), createForm(details, stored, wording, reason));
    if (!details.name) {
      return refuse(wording.t('pages.account.no_name'));
    }
    if (!isEmailAddress(details.email)) {
      return refuse(wording.t('pages.account.no_email'));
    }
    if (!accounts.changeEmail(userId, details.email)) {
      return refuse(wording.t('pages.account.taken'));
    }
    records.update(userId, 'user', userId, { name: details.name, email: details.email });
    const { countryId } = details;
    if (countryId !== visitor.countryId) {
      run(userId, 'userUpdate', { input: { attributes: { countryId } } });
    }
    return reply.redirect('/users', 303);
  });

  routes.get('/users', async (request, reply) => {
    const { wording } = getVisitor(request);
    return sendPage(reply, {
      title: wording.t('settings.account.your_account'),
      content: html`<p class="notice success" role="status">${wording.t('pages.saved')}</p>`,
      back: '/users/edit',
      wording,
    });
  });

  routes.post<{ Body: { email?: string } }>('/users/delete', async (request, reply) => {
    const visitor = getVisitor(request);
    const { userId, wording } = visitor;
    const details = readDetails(visitor);
    if (request.body.email?.trim().toLowerCase() !== details.email.toLowerCase()) {
      return sendPage(reply.code(422), createForm(details, details, wording, undefined, request.body.email ?? ''));
    }
    await deletion.delete(userId);
    return sendPage(reply, {
      title: wording.t('pages.account.deleted'),
      content: html`<p>${wording.t('pages.account.deleted_text')}</p>`,
      wording,
    });
  });
}

/** `otherEmail` was typed to confirm a deletion, but isn't that of the account. */
function createForm(
  { name, email, countryId }: Details,
  stored: Details,
  wording: Wording,
  reason?: string,
  otherEmail?: string,
) {
  const deletionError = otherEmail === undefined ? undefined : wording.t('pages.account.other_email');
  const countries = getAllCountries()
    .map(({ id }) => ({ value: id, title: wording.country(id) }))
    .sort((a, b) => a.title.localeCompare(b.title, wording.language));
  return {
    title: wording.t('settings.account.your_account'),
    content: html`
      ${reason && html`<p class="notice error" role="alert">${reason}</p>`}
      <form method="post" action="/users/edit" class="card">
        <label>${wording.t('attributes.user.name')} <input name="name" value="${name}" required maxlength="200" autocomplete="name"></label>
        <label>${wording.t('attributes.user.email')} <input type="email" name="email" value="${email}" required maxlength="254" autocomplete="email"></label>
        <label>${wording.t('attributes.user.country')} <select name="countryId" autocomplete="country">${createOptions(countries, countryId)}</select>
          <small>${wording.t('pages.account.country_help')}</small></label>
        ${createFormerFields({ ...stored })}
        <button>${wording.t('buttons.save')}</button>
      </form>
      <details class="card"${deletionError && html` open`}>
        <summary>${wording.t('pages.account.delete')}</summary>
        <p>${wording.t('pages.account.delete_warning')}</p>
        <form method="post" action="/users/delete">
          <label>${wording.t('pages.account.confirm')} <input type="email" name="email" value="${otherEmail}" required autocomplete="off"${createErrorMark(deletionError)}>
            ${createErrorText(deletionError)}</label>
          <button class="danger">${wording.t('pages.account.delete')}</button>
        </form>
      </details>`,
    wording,
  };
}
