import { randomBytes } from 'node:crypto';
import type { FastifyInstance } from 'fastify';
import type { ServerDatabase } from '../database';
import { receiveForms } from '../pages/forms';
import { html } from '../pages/html';
import { sendPage } from '../pages/page';
import { getBrowserWording } from '../wording/browserWording';
import type { PageSessions } from './pageSessions';
import { hashToken } from './secrets';

const DAY_MILLIS = 24 * 60 * 60 * 1000;
const BASE = 'http://own.invalid';

/** Somewhere on earth it is still yesterday or already tomorrow; the last day is for a phone that was silent today. */
const REMEMBERED_DAYS = [-1, 0, 1, 2];
const VALID_DAYS = [-1, 0, 1];

/** Such as "2026-05-31", in UTC. */
export const getDay = (offset = 0): string => new Date(Date.now() + offset * DAY_MILLIS).toISOString().slice(0, 10);

/**
 * The app opens pages in a browser with a digest of its token and the day. The server keeps no tokens, so it notes
 * hashes of the coming digests whenever it sees one.
 */
export function createLinkHashes(authenticationToken: string): string {
  return REMEMBERED_DAYS.map((offset) => {
    const day = getDay(offset);
    return `${day} ${hashToken(hashToken(authenticationToken + day))}`;
  }).join('\n');
}

interface Link {
  userId: string;
  digest: string;
  /** Of this server. */
  path: string;
}

/**
 * Opens a path of this server in a browser as the person who is signed in to the app. Links of others may lead here too,
 * and what is saved afterwards is saved for that person. So the page that a link opens only asks for the session, as one
 * page of this server asks another: then the browser also tells who is signed in already, who is not replaced unasked.
 */
export function serveSignInLinks(server: FastifyInstance, database: ServerDatabase, pageSessions: PageSessions): void {
  const findSession = ({ userId, digest }: Link): string | undefined => {
    const valid = VALID_DAYS.map((offset) => `${getDay(offset)} ${hashToken(digest)}`);
    return database
      .prepare<[string], { hash: string; links: string | null }>(
        'SELECT token_hash AS hash, link_hashes AS links FROM session WHERE user_id = ?',
      )
      .all(userId)
      .find(({ links }) => links?.split('\n').some((link) => valid.includes(link)))?.hash;
  };
  const getEmail = (userId: string) =>
    database.prepare<[string], string>('SELECT email FROM account WHERE id = ?').pluck().get(userId) ?? '';

  server.register(async (routes) => {
    receiveForms(routes);

    routes.get('/l/*', async (request, reply) => {
      const wording = getBrowserWording(request);
      const nonce = randomBytes(16).toString('base64');
      return reply
        .headers({
          'Content-Type': 'text/html; charset=utf-8',
          'Content-Security-Policy': `default-src 'none'; script-src 'nonce-${nonce}'; form-action 'self'; frame-ancestors 'none'`,
          // Without any, a browser hides where the form comes from, and the server refuses it.
          'Referrer-Policy': 'same-origin',
          'Cache-Control': 'no-store',
        })
        .send(
          html`<!doctype html><html lang="${wording.language}"><title>Jorvela</title><form method="post"><button>${wording.t('pages.failures.continue')}</button></form><script nonce="${nonce}">document.forms[0].submit()</script>`
            .text,
        );
    });

    routes.post<{ Params: { '*': string }; Body: { isSure?: string } }>('/l/*', async (request, reply) => {
      const link = readLink(request.params['*']);
      const session = findSession(link);
      const currentId = pageSessions.findByCookies(request.headers.cookie)?.userId;
      if (session && currentId && currentId !== link.userId && !request.body.isSure) {
        const wording = getBrowserWording(request);
        return sendPage(reply, {
          title: wording.t('pages.sign_in_links.title'),
          content: html`<p>${wording.t('pages.sign_in_links.text', { current: getEmail(currentId), email: getEmail(link.userId) })}</p>
            <form method="post"><button name="isSure" value="1">${wording.t('pages.failures.continue')}</button></form>`,
          wording,
        });
      }
      if (session && currentId !== link.userId) {
        pageSessions.open(reply, session);
      }
      // The link is a key, and no way back for the next page.
      return reply.header('Referrer-Policy', 'no-referrer').redirect(toOwnPath(link.path), 303);
    });
  });
}

function readLink(text: string): Link {
  const [, userId = '', digest = '', path = ''] =
    /^([^:]*):([^:]*):(.*)$/s.exec(Buffer.from(text, 'base64').toString('latin1')) ?? [];
  return { userId, digest, path };
}

function toOwnPath(path: string): string {
  const url = URL.canParse(path, BASE) ? new URL(path, BASE) : undefined;
  const own = url?.origin === BASE ? url.pathname + url.search + url.hash : '/';
  // Two slashes would begin the name of another server.
  return own.replace(/^\/+/, '/');
}
