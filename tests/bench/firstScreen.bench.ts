import { afterAll, beforeAll, test } from 'vitest';
import { type Journey, startJourney } from '../journeys/driver';
import exportApp from '../journeys/exportApp';
import { reportFigure } from './figure';
import { getMedian } from './median';

const LOADS = 5;

const journeys: Journey[] = [];

beforeAll(exportApp);

afterAll(async () => {
  await Promise.all(journeys.map((journey) => journey.end()));
});

test('the first text of a cold load', async () => {
  const times: number[] = [];
  for (let load = 0; load < LOADS; load++) {
    // A new browser each time, which has neither the files nor their compiled code.
    const journey = await startJourney();
    journeys.push(journey);
    await journey.open();
    await journey.page.getByRole('heading').waitFor();
    times.push(
      await journey.page.evaluate(
        () =>
          new Promise<number>((resolve) => {
            new PerformanceObserver((list) => {
              const paint = list.getEntriesByName('first-contentful-paint')[0];
              if (paint) {
                resolve(paint.startTime);
              }
            }).observe({ type: 'paint', buffered: true });
          }),
      ),
    );
  }
  reportFigure('first text on the screen after a cold load', getMedian(times), 2000, ' ms');
});
