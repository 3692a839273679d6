import type { FastifyInstance } from 'fastify';
import type { ServerDatabase } from '../database';
import { html } from '../pages/html';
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

/** Opens a path of this server in a browser as the person who is signed in to the app. */
export function serveSignInLinks(server: FastifyInstance, database: ServerDatabase, pageSessions: PageSessions): void {
  const findSession = (userId: string, digest: string): string | undefined => {
    const valid = VALID_DAYS.map((offset) => `${getDay(offset)} ${hashToken(digest)}`);
    return database
      .prepare<[string], { hash: string; links: string | null }>(
        'SELECT token_hash AS hash, link_hashes AS links FROM session WHERE user_id = ?',
      )
      .all(userId)
      .find(({ links }) => links?.split('\n').some((link) => valid.includes(link)))?.hash;
  };

  server.get<{ Params: { '*': string } }>('/l/*', async (request, reply) => {
    const [, userId = '', digest = '', path = ''] =
      /^([^:]*):([^:]*):(.*)$/s.exec(Buffer.from(request.params['*'], 'base64').toString('latin1')) ?? [];
    const session = findSession(userId, digest);
    if (session) {
      pageSessions.open(reply, session);
    }
    const target = toOwnPath(path);
    const wording = getBrowserWording(request);
    // A redirect would still count as coming from where the link stood, and its browser would keep back the cookies.
    return reply
      .headers({
        'Content-Type': 'text/html; charset=utf-8',
        'Content-Security-Policy': "default-src 'none'; frame-ancestors 'none'",
        'Referrer-Policy': 'no-referrer',
        'Cache-Control': 'no-store',
      })
      .send(
        html`<!doctype html><html lang="${wording.language}"><title>Jorvela</title><meta http-equiv="refresh" content="0;url=${target}"><a href="${target}">${wording.t('pages.failures.continue')}</a></html>`
          .text,
      );
  });
}

function toOwnPath(path: string): string {
  const url = URL.canParse(path, BASE) ? new URL(path, BASE) : undefined;
  const own = url?.origin === BASE ? url.pathname + url.search + url.hash : '/';
  // Two slashes would begin the name of another server.
  return own.replace(/^\/+/, '/');
}
