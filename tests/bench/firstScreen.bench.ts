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

const journeys: Journey[] = [];

beforeAll(exportApp);

afterAll(async () => {
  await Promise.all(journeys.map((journey) => journey.end()));
});

test('the first text of a cold load', async () => {
  const times: number[] = [];
  for (let load = 0; load < LOADS; load++) {
    // A new browser each time, which has neither the files nor their compiled code.
    const journey = await startJourney({ beforeApp: NOTE_FIRST_TEXT });
    journeys.push(journey);
    await journey.open();
    const time = await journey.page.waitForFunction(() => (globalThis as { firstTextAt?: number }).firstTextAt);
    times.push(Number(await time.jsonValue()));
  }
  reportFigure('first text on the screen after a cold load', getMedian(times), 2000, ' ms');
});
