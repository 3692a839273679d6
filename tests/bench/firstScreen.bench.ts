import { afterAll, beforeAll, test } from 'vitest';
import { type Journey, startJourney } from '../journeys/driver';
import exportApp from '../journeys/exportApp';
import { reportFigure } from './figure';
import { getMedian } from './median';

const LOADS = 5;

/** Before it the page shows the logo, which says nothing. */
const NOTE_FIRST_TEXT = `
  new MutationObserver((_, observer) => {
    if (document.querySelector('h1')) {
      observer.disconnect();
      requestAnimationFrame(() => { globalThis.firstTextAt = performance.now(); });
    }
  }).observe(document, { childList: true, subtree: true });
`;

let journey: Journey;

beforeAll(exportApp);
afterAll(() => journey.end());

test('the first text of a cold load', async () => {
  journey = await startJourney();
  // The server compresses a file when it is first asked for it.
  await journey.open();
  const browser = journey.context.browser();
  const times: number[] = [];
  for (let load = 0; load < LOADS; load++) {
    // A new person each time, whose browser has neither the files nor their compiled code.
    const context = await browser?.newContext({ viewport: { width: 390, height: 844 } });
    const page = await context?.newPage();
    await page?.addInitScript(NOTE_FIRST_TEXT);
    await page?.goto(journey.page.url());
    const time = await page?.waitForFunction(() => (globalThis as { firstTextAt?: number }).firstTextAt);
    times.push(Number(await time?.jsonValue()));
    await context?.close();
  }
  reportFigure('first text on the screen after a cold load', getMedian(times), 1000, ' ms');
});
