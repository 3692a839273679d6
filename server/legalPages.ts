import type { FastifyInstance } from 'fastify';
import { html } from './pages/html';
import { sendPage } from './pages/page';

interface Page {
  title: string;
  paragraphs: string[];
}

const PAGES: Record<string, Page> = {
  '/terms-of-service': {
    title: 'Terms of Service',
    paragraphs: [
      'Jorvela keeps a log of the trips that you drive and makes reports of them. You may use it for yourself and for the work that you do.',
      'The log is yours. Check your trips before you hand in a report: you answer for what it says, and the rules of your tax office come first.',
      'Leave the app alone while you drive.',
      'This server is run by whoever installed it. They keep it going as well as they can, but cannot promise that it always answers. Your phone keeps recording while it does not.',
      'You can stop using Jorvela at any time.',
    ],
  },
  '/privacy-policy': {
    title: 'Privacy Policy',
    paragraphs: [
      'This server stores your name, your email address, your country, and the log that your phone sends: your trips with their routes, your places, your vehicles and your odometer readings.',
      'It needs them to keep your phones in step and to make your reports. Nobody else gets them.',
      'Your password is stored so that nobody can read it.',
      'Whoever runs this server can see what it stores. Ask them to show you your data, to correct it or to delete it.',
    ],
  },
};

/** What a person agrees to when they sign up. */
export function serveLegalPages(server: FastifyInstance): void {
  for (const [path, { title, paragraphs }] of Object.entries(PAGES)) {
    server.get(path, async (_request, reply) =>
      sendPage(reply, { title, content: html`${paragraphs.map((text) => html`<p>${text}</p>`)}` }),
    );
  }
}
