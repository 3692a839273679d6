import { afterAll, beforeAll, test } from 'vitest';
import { prepForChangeSync } from '../../app/database/changeResources';
import { type Journey, startJourney } from '../journeys/driver';
import exportApp from '../journeys/exportApp';
import { press, see, signUpWithGoogle } from '../journeys/steps';
import { reportFigure } from './figure';
import { createTrip } from './madeUpLog';
import { getMedian } from './median';

const TRIPS = 20_000;
const UPLOADED_AT_ONCE = 1000;
const STARTS = 5;

let journey: Journey;

beforeAll(exportApp);
afterAll(() => journey.end());

/** Gives what the phone signs its requests with. */
async function signUp(): Promise<string> {
  const { page } = journey;
  const request = page.waitForRequest((sent) => sent.url().includes('/api/v2/sync'));
  await signUpWithGoogle(page);
  return (await (await request).allHeaders()).authorization ?? '';
}

async function skipSetup(): Promise<void> {
  const { page } = journey;
  await press(page, 'Next');
  for (const step of ['Your first vehicle', 'Mileage rates', 'Enable auto-tracking', 'Add locations']) {
    await see(page, step);
    await press(page, 'Skip');
  }
  await page.getByRole('tab').first().waitFor();
}

async function uploadTrips(authorization: string): Promise<void> {
  for (let first = 0; first < TRIPS; first += UPLOADED_AT_ONCE) {
    const data = Array.from({ length: UPLOADED_AT_ONCE }, (_, index) =>
      prepForChangeSync('Trip', createTrip(first + index)),
    );
    await fetch(new URL('/api/v2/sync/', journey.page.url()), {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Authorization: authorization },
      body: JSON.stringify({ data }),
    });
  }
}

/** Resolves when what the browser stores has not grown for a while. */
async function waitUntilStored(): Promise<void> {
  let former = -1;
  for (let usage = 0; usage !== former; ) {
    former = usage;
    await journey.page.waitForTimeout(5000);
    usage = await journey.page.evaluate(async () => (await navigator.storage.estimate()).usage ?? 0);
  }
}

test('the tabs of a person with 20,000 trips', async () => {
  journey = await startJourney();
  await journey.open();
  const authorization = await signUp();
  await skipSetup();
  await uploadTrips(authorization);
  const answer = journey.page.waitForResponse((response) => response.url().includes('/api/v2/sync'));
  await journey.open();
  await (await answer).finished();
  await waitUntilStored();
  const times: number[] = [];
  for (let start = 0; start < STARTS; start++) {
    await journey.open();
    await journey.page.getByRole('tab').first().waitFor();
    times.push(await journey.page.evaluate(() => performance.now()));
  }
  reportFigure('tabs on the screen of a person with 20,000 trips', getMedian(times), 1500, ' ms');
  const usage = await journey.page.evaluate(async () => (await navigator.storage.estimate()).usage ?? 0);
  process.stdout.write(`     of ${Math.round(usage / 1e6)} MB that the browser stores\n`);
});
