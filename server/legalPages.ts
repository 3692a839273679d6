import type { FastifyInstance } from 'fastify';
import { html } from './pages/html';
import { sendPage } from './pages/page';
import { getBrowserWording } from './wording/browserWording';
import { serverTexts } from './wording/en';
import type { TextKey } from './wording/wording';

const PAGES = [
  { path: '/terms-of-service', title: 'signup.terms_and_conditions', name: 'terms' },
  { path: '/privacy-policy', title: 'signup.privacy_policy', name: 'privacy' },
] as const;

/** What a person agrees to when they sign up. */
export function serveLegalPages(server: FastifyInstance): void {
  for (const { path, title, name } of PAGES) {
    const keys = Object.keys(serverTexts.pages[name]).map((key) => `pages.${name}.${key}` as TextKey);
    server.get(path, async (request, reply) => {
      const wording = getBrowserWording(request);
      return sendPage(reply, {
        title: wording.t(title),
        content: html`${keys.map((key) => html`<p>${wording.t(key)}</p>`)}`,
        wording,
      });
    });
  }
}
