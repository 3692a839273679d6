import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import type { ServerDatabase } from '../database';
import { sendFailure } from '../failures';
import { getBrowserWording } from '../wording/browserWording';
import { requireUser } from './requireSession';
import { createToken, hashToken } from './secrets';
import type { Sessions } from './sessions';

/**
 * The token of a page lies in two cookies, each of no use alone. No script reads the first; the app deletes the second
 * when its person signs out, also without a network.
 */
const COOKIES = ['jorvela_page', 'jorvela_page_key'] as const;
/** Older ones end. A phone opens a new one at most at each start, so that this is the work of months. */
const MAX_PAGE_SESSIONS = 100;

interface PageSession {
  userId: string;
  sessionHash: string;
}

/**
 * Lets a browser open the pages of a person who is signed in to the app. Frames and links send no `Authorization`, so
 * the app exchanges it for cookies. They end with the app's session.
 */
export class PageSessions {
  constructor(
    private readonly database: ServerDatabase,
    private readonly sessions: Sessions,
  ) {}

  serve(server: FastifyInstance): void {
    server.post('/page-session', async (request, reply) => {
      if (!this.find(request, reply)) {
        return reply.code(401).send({ error: 'Sign in first.' });
      }
      return reply.code(204).send();
    });
  }

  /**
   * Refuses strangers at all routes of this group. Gives the way to learn whose request it is.
   * The app's own `Authorization` is as good as the cookies, for downloads and the first page of a phone's web view.
   */
  require(routes: FastifyInstance): (request: FastifyRequest) => string {
    return requireUser(
      routes,
      (request, reply) => this.find(request, reply),
      (reply) => sendFailure(reply, 401, getBrowserWording(reply.request).t('pages.failures.sign_in_text')),
    );
  }

  /** Gives the browser that gets this answer a page session, which ends with the given session of the app. */
  open(reply: FastifyReply, sessionHash: string): void {
    const token = createToken();
    this.database.transaction(() => {
      this.database
        .prepare('INSERT INTO page_session (token_hash, session_hash) VALUES (?, ?)')
        .run(hashToken(token), sessionHash);
      this.database
        .prepare(
          `DELETE FROM page_session WHERE session_hash = :sessionHash AND id NOT IN
             (SELECT id FROM page_session WHERE session_hash = :sessionHash ORDER BY id DESC LIMIT ${MAX_PAGE_SESSIONS})`,
        )
        .run({ sessionHash });
    })();
    const half = token.length / 2;
    const attributes = `Path=/; SameSite=Strict${reply.request.protocol === 'https' ? '; Secure' : ''}`;
    reply.header('Set-Cookie', `${COOKIES[0]}=${token.slice(0, half)}; HttpOnly; ${attributes}`);
    reply.header('Set-Cookie', `${COOKIES[1]}=${token.slice(half)}; ${attributes}`);
  }

  findByCookies(header = ''): PageSession | undefined {
    const token = COOKIES.map((name) => new RegExp(`(?:^|; ?)${name}=(\\w+)`).exec(header)?.[1] ?? '').join('');
    return this.database
      .prepare<[string], PageSession>(
        `SELECT user_id AS userId, session_hash AS sessionHash
         FROM page_session JOIN session ON session.token_hash = session_hash WHERE page_session.token_hash = ?`,
      )
      .get(hashToken(token));
  }

  private find({ method, headers }: FastifyRequest, reply: FastifyReply): string | undefined {
    const { authorization, cookie, accept } = headers;
    const pageSession = this.findByCookies(cookie);
    // Whatever a former person's pages left behind, the app says who uses it now.
    if (authorization === undefined) {
      return pageSession?.userId;
    }
    const credentials = this.sessions.find(authorization);
    if (credentials) {
      const sessionHash = hashToken(credentials.authenticationToken);
      // A download is no browser.
      if (pageSession?.sessionHash !== sessionHash && (method === 'POST' || accept?.includes('text/html'))) {
        this.open(reply, sessionHash);
      }
    }
    return credentials?.userId;
  }
}
