import { afterEach, beforeEach, expect, it } from 'vitest';
import { type Journey, startJourney } from './driver';

let journey: Journey;

beforeEach(async () => {
  journey = await startJourney({ language: 'da-DK' });
});
afterEach(() => journey.end());

const getTextFiles = () =>
  journey.page.evaluate(() =>
    (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
      .map(({ name, initiatorType }) => `${initiatorType} ${name.replace(/.*\//, '')}`)
      .filter((name) => /\b(da|nl|sv|fi|fr|de)-\w{32}\.js$/.test(name)),
  );

it('loads the texts of the phone’s language beside the app, also without a network', async () => {
  const { page } = journey;
  await journey.open();
  await page.waitForSelector('h1');
  expect(await getTextFiles()).toEqual([expect.stringMatching(/^link da-/)]);
  expect(await page.locator('html').getAttribute('lang')).toBe('da');

  await journey.waitUntilStoredOffline();
  await journey.goOffline();
  await journey.open();
  await page.waitForSelector('h1');
  expect(journey.errors).toEqual([]);
});
