import type { FastifyInstance } from 'fastify';
import { getContentPolicy } from '../contentPolicy';
import type { ServerDatabase } from '../database';
import { createPage } from '../page';
import type { Accounts } from './accounts';
import type { Attempts } from './attempts';
import { sendMail } from './mail';
import { hashPassword } from './passwords';
import { createToken, hashToken } from './secrets';
import type { Sessions } from './sessions';
import { PASSWORD } from './signInRules';

const PATH = '/users/password/edit';
const LIFETIME_MILLIS = 60 * 60 * 1000;
const MAIL_LIMIT = { count: 10, millis: 60 * 60 * 1000 };

const QUERY = { type: 'object', properties: { token: { type: 'string' } } };
const BODY = { type: 'object', required: ['password'], properties: { password: PASSWORD } };

const TITLE = 'Choose a new password';
const FORM = `<form method="post">
  <label>New password <input type="password" name="password" minlength="6" required autofocus autocomplete="new-password"></label>
  <button>Save</button>
</form>`;

/** A person who forgot the password gets a link by e-mail, to a page that asks for a new one. */
export class PasswordResets {
  constructor(
    private readonly database: ServerDatabase,
    private readonly accounts: Accounts,
    private readonly sessions: Sessions,
    private readonly attempts: Attempts,
    private readonly getPublicAddress: () => string,
  ) {}

  /** Tells whether there is an account with this e-mail address. */
  send(email: string): boolean {
    const account = this.accounts.findByEmail(email);
    if (account) {
      this.attempts.count(`password reset ${account.id}`, MAIL_LIMIT);
      const token = createToken();
      this.database
        .prepare('INSERT OR REPLACE INTO password_reset (user_id, token_hash, expires_at) VALUES (?, ?, ?)')
        .run(account.id, hashToken(token), Date.now() + LIFETIME_MILLIS);
      sendMail(account.email, `Choose a new password at ${this.getPublicAddress()}${PATH}?token=${token}`);
    }
    return account !== undefined;
  }

  serve(server: FastifyInstance): void {
    server.register(async (pages) => {
      pages.addContentTypeParser(
        'application/x-www-form-urlencoded',
        { parseAs: 'string' },
        async (_: unknown, body: string) => Object.fromEntries(new URLSearchParams(body)),
      );
      pages.addHook('onSend', async (_, reply) => {
        reply.headers({ 'Content-Security-Policy': getContentPolicy(''), 'Referrer-Policy': 'same-origin' });
      });

      pages.get<{ Querystring: { token?: string } }>(
        PATH,
        { schema: { querystring: QUERY } },
        async ({ query }, reply) =>
          reply.type('text/html').send(createPage(TITLE, this.find(query.token) ? FORM : EXPIRED)),
      );

      pages.post<{ Querystring: { token?: string }; Body: { password: string } }>(
        PATH,
        { schema: { querystring: QUERY, body: BODY } },
        async ({ query, body }, reply) => {
          const hash = this.find(query.token) && (await hashPassword(body.password));
          // Asked again, since the link may have been used meanwhile.
          const userId = this.find(query.token);
          if (!userId || !hash) {
            return reply.code(410).type('text/html').send(createPage(TITLE, EXPIRED));
          }
          this.accounts.setPassword(userId, hash);
          this.sessions.closeAll(userId);
          return reply
            .type('text/html')
            .send(createPage(TITLE, '<p>Your new password is saved. You can sign in with it now.</p>'));
        },
      );
    });
  }

  private find(token = ''): string | undefined {
    return this.database
      .prepare<[string, number], string>('SELECT user_id FROM password_reset WHERE token_hash = ? AND expires_at >= ?')
      .pluck()
      .get(hashToken(token), Date.now());
  }
}

const EXPIRED = '<p>This link has expired or was used already. Ask the app for a new one.</p>';
