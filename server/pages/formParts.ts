import type { FastifyReply } from 'fastify';
import type { Wording } from '../wording/wording';
import { type Html, html } from './html';
import { redirectAfterForm } from './page';

export const SAVED_QUERY = { type: 'object', properties: { saved: { type: 'string' } } };

export interface SavedQuery {
  saved?: string;
}

/** Leads back to the form, which then says that it was saved. */
export function showSaved(reply: FastifyReply, path: string, events: readonly string[] = []): FastifyReply {
  return redirectAfterForm(reply, `${path}?saved=1`, events);
}

export function createSavedNotice({ saved }: SavedQuery, wording: Wording): Html {
  return html`${saved && html`<p class="notice success" role="status">${wording.t('pages.saved')}</p>`}`;
}

export interface Choice {
  value: string;
  title: string;
  text?: string;
}

export function createRadios(name: string, choices: readonly Choice[], chosen: string): Html {
  return html`${choices.map(
    ({
      value,
      title,
      text,
    }) => html`<label><input type="radio" name="${name}" value="${value}" required${value === chosen && html` checked`}>
      <span>${title}${text && html`<br><small>${text}</small>`}</span></label>`,
  )}`;
}

export function createOptions(choices: readonly Choice[], chosen: string): Html {
  return html`${choices.map(
    ({ value, title }) => html`<option value="${value}"${value === chosen && html` selected`}>${title}</option>`,
  )}`;
}

/** For the field that has to be corrected. */
export const createErrorMark = (error: string | undefined): Html => html`${error && html` aria-invalid="true"`}`;

/** Says beneath the field what is wrong. */
export const createErrorText = (error: string | undefined): Html =>
  html`${error && html`<small class="error" role="alert">${error}</small>`}`;
