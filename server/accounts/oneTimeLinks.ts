import type { FastifyInstance } from 'fastify';
import { html } from '../pages/html';
import { sendPage } from '../pages/page';
import { getBrowserWording } from '../wording/browserWording';

const PATH = '/users/one_time_sign_in_submit_link_token';

export function createOneTimeLink(address: string, email: string, token: string): string {
  return `${address}${PATH}?${new URLSearchParams({ 'user[email]': email, token })}`;
}

/**
 * A phone opens links of e-mails in its browser. The app waits there for what the link holds, and it works once: so the
 * browser takes it only if the person wants to go on in it.
 */
export function serveOneTimeLinks(server: FastifyInstance): void {
  server.get(PATH, async (request, reply) => {
    const inBrowser = `/deep_link${request.url}`;
    if (!/Android|iPhone|iPad/.test(request.headers['user-agent'] ?? '')) {
      return reply.redirect(inBrowser);
    }
    const wording = getBrowserWording(request);
    return sendPage(reply, {
      title: wording.t('login.sign_in'),
      content: html`<p class="actions">
        <a class="button" href="jorvela:/${request.url}">${wording.t('pages.sign_in_link.in_app')}</a>
        <a class="button secondary" href="${inBrowser}">${wording.t('pages.sign_in_link.in_browser')}</a>
      </p>`,
      wording,
    });
  });
}
