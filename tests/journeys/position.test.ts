import { afterAll, beforeAll, expect, test } from 'vitest';
import { call, startChromium, type TestBrowser } from '../browser/chromium';

let browser: TestBrowser;

beforeAll(async () => {
  browser = await startChromium('./tests/browser/positionEntry.ts');
});

afterAll(() => browser.close());

test("a recording follows the browser's position, and goes on with all of it when the page is loaded anew", async () => {
  const page = await browser.openTab();
  const context = page.context();
  await context.grantPermissions(['geolocation']);
  const moveTo = (latitude: number) => context.setGeolocation({ latitude, longitude: 12.5, accuracy: 5 });
  const getRecorded = () => call<{ latitudes: number[]; told: number }>(page, 'getRecorded');

  await moveTo(55.7);
  await call(page, 'startRecording');
  await expect.poll(getRecorded).toEqual({ latitudes: [55.7], told: 1 });
  await moveTo(55.71);
  await expect.poll(getRecorded).toEqual({ latitudes: [55.7, 55.71], told: 2 });

  await page.reload();
  await page.waitForFunction('globalThis.entry');
  expect((await getRecorded()).latitudes.slice(0, 2)).toEqual([55.7, 55.71]);
  await moveTo(55.72);
  await expect.poll(async () => (await getRecorded()).latitudes).toContain(55.72);
});
