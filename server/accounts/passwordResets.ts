import type { FastifyInstance } from 'fastify';
import type { ServerDatabase } from '../database';
import { receiveForms } from '../pages/forms';
import { html } from '../pages/html';
import { sendPage } from '../pages/page';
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
const FORM = html`<form method="post">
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

  /**
   * Tells whether there is an account with this e-mail address. Anybody may ask for a link to it, so neither the limit nor
   * a newer link takes anything from the owner, who asks from elsewhere.
   */
  send(email: string, network: string): boolean {
    const account = this.accounts.findByEmail(email);
    if (account) {
      this.attempts.count(`password reset ${account.id} ${network}`, MAIL_LIMIT);
      const token = createToken();
      this.database.prepare('DELETE FROM password_reset WHERE expires_at < ?').run(Date.now());
      this.database
        .prepare('INSERT INTO password_reset (user_id, token_hash, expires_at) VALUES (?, ?, ?)')
        .run(account.id, hashToken(token), Date.now() + LIFETIME_MILLIS);
      sendMail(account.email, `Choose a new password at ${this.getPublicAddress()}${PATH}?token=${token}`);
    }
    return account !== undefined;
  }

  serve(server: FastifyInstance): void {
    server.register(async (pages) => {
      receiveForms(pages);

      pages.get<{ Querystring: { token?: string } }>(
        PATH,
        { schema: { querystring: QUERY } },
        async ({ query }, reply) => sendPage(reply, { title: TITLE, content: this.find(query.token) ? FORM : EXPIRED }),
      );

      pages.post<{ Querystring: { token?: string }; Body: { password: string } }>(
        PATH,
        { schema: { querystring: QUERY, body: BODY } },
        async ({ query, body }, reply) => {
          const hash = this.find(query.token) && (await hashPassword(body.password));
          // Asked again, since the link may have been used meanwhile.
          const userId = this.find(query.token);
          if (!userId || !hash) {
            return sendPage(reply.code(410), { title: TITLE, content: EXPIRED });
          }
          this.accounts.proveAddress(userId);
          this.accounts.setPassword(userId, hash);
          this.sessions.closeAll(userId);
          return sendPage(reply, { title: 'Your new password is saved', content: SAVED });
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

const EXPIRED = html`<p>This link has expired or was used already. “I forgot my password” in the app sends a new one.</p>
  <p class="actions"><a class="button" href="/">Open Jorvela</a></p>`;
const SAVED = html`<p>You can sign in with it now. On all your phones you were signed out.</p>
  <p class="actions"><a class="button" href="/">Sign in</a></p>`;
