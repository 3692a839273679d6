import { afterAll, beforeAll, test } from 'vitest';
import type { ServerDatabase } from '../../server/database';
import { type Journey, startJourney } from '../journeys/driver';
import exportApp from '../journeys/exportApp';
import { openMadeUpAccount } from '../journeys/madeUpAccount';
import { press } from '../journeys/steps';
import { note, reportFigure } from './figure';
import { getMedian } from './median';

const TRIPS = 20_000;
const WAITING = 500;
const TOUCHES = 10;

let journey: Journey;

beforeAll(exportApp);
afterAll(() => journey.end());

/** Resolves with how long the script thread was busy with a touch, until the screen showed what it did. */
const touch = (testId: string) =>
  journey.page.evaluate(
    (id) =>
      new Promise<number>((resolve) => {
        const control = document.querySelector<HTMLElement>(`[data-testid="${id}"]`);
        const start = performance.now();
        control?.click();
        requestAnimationFrame(() => {
          const channel = new MessageChannel();
          channel.port1.onmessage = () => resolve(performance.now() - start);
          channel.port2.postMessage(undefined);
        });
      }),
    testId,
  );

function letTripsWait(database: ServerDatabase): void {
  database
    .prepare(
      `UPDATE record SET attributes = json_set(attributes, '$.reviewStatus', 1) WHERE type = 'trip' AND id IN
        (SELECT id FROM record WHERE type = 'trip' ORDER BY attributes ->> 'startAt' DESC LIMIT ?)`,
    )
    .run(WAITING);
}

test('the inbox of a person with 20,000 trips', async () => {
  journey = await startJourney();
  const { page } = journey;
  page.setDefaultTimeout(180_000);
  await openMadeUpAccount(journey, TRIPS, undefined, letTripsWait);
  await page.getByText('Mark as reviewed').first().waitFor();
  // The log is stored by then.
  await page.waitForTimeout(10_000);

  const times: number[] = [];
  for (let count = 0; count < TOUCHES; count++) {
    times.push(await touch(`trip-type-chooser-${count % 2 ? 'personal' : 'business'}-testID`));
    await page.waitForTimeout(500);
  }
  reportFigure('a touch on the type of a trip', getMedian(times), 50, ' ms');

  await page.evaluate(() => {
    const tasks: number[] = [];
    Object.assign(globalThis, { tasks });
    new PerformanceObserver((list) => tasks.push(...list.getEntries().map(({ duration }) => duration))).observe({
      type: 'longtask',
    });
  });
  await press(page, 'Review all');
  await press(page, 'Mark all as reviewed');
  await page.getByText(`${WAITING} trips were reviewed`).waitFor();
  note(
    `the longest task while ${WAITING} trips are reviewed`,
    await page.evaluate(() => Math.max(0, ...(globalThis as unknown as { tasks: number[] }).tasks)),
  );
});
