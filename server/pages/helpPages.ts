import type { FastifyInstance } from 'fastify';
import { html } from './html';
import { sendPage } from './page';

interface HelpPage {
  title: string;
  text: string;
  steps: readonly string[];
}

const PAGES: Record<string, HelpPage> = {
  '/ibeacon': {
    title: 'iBeacons',
    text: 'An iBeacon is a small transmitter that stays in your vehicle. When your phone comes near it and you drive off, Jorvela logs the trip. Trips by bus, by bike or in another car are left out.',
    steps: [
      'Any iBeacon that the app finds in its settings will do.',
      'Its battery lasts for a year or more.',
      'With several vehicles, put one in each: then every trip gets the right vehicle.',
    ],
  },
  '/setup': {
    title: 'Set up your iBeacon',
    text: 'Stay beside the iBeacon with your phone, and turn on Bluetooth and Location.',
    steps: [
      'Pull the plastic tab from the back of the iBeacon. It now sends.',
      'In the app, open Settings, then iBeacons, and search for new iBeacons.',
      'Choose yours, and the vehicle that it is for.',
      'Put it into the vehicle, for example in the glove compartment.',
      'Switch on auto-tracking, and drive.',
    ],
  },
};

/** What the app's links lead to when somebody wants to know more. */
export function serveHelpPages(server: FastifyInstance): void {
  for (const [path, { title, text, steps }] of Object.entries(PAGES)) {
    server.get(path, async (_request, reply) =>
      sendPage(reply, { title, content: html`<p>${text}</p><ol>${steps.map((step) => html`<li>${step}</li>`)}</ol>` }),
    );
  }
}
