import { describe, test } from 'vitest';
import { call, runInChromium, startChromium } from '../browser/chromium';
import { type Figures, measure } from './databaseWork';
import { reportFigure } from './figure';
import { getMedian } from './median';

const WORK = './tests/bench/databaseWork.ts';

describe('the database with 20,000 trips and 50 observed results', () => {
  test('in Node', async () => {
    report('Node', await measure());
  });

  test('in Chromium', async () => {
    report('Chromium', await runInChromium<Figures>(WORK, 'measure'));
  });

  test('opens in Chromium', async () => {
    const browser = await startChromium(WORK);
    try {
      const first = await browser.openTab();
      await call(first, 'fillLog');
      await first.close();
      const times: number[] = [];
      for (let run = 0; run < 5; run++) {
        const tab = await browser.openTab();
        times.push(await call<number>(tab, 'openAndList'));
        await tab.close();
      }
      reportFigure('Chromium: opening the log and listing the newest 50 trips', getMedian(times), 500, ' ms');
    } finally {
      await browser.close();
    }
  });
});

function report(place: string, figures: Figures): void {
  const { changeOne, moveOne, growRoute, storeMany, reviewMany } = figures;
  reportFigure(`${place}: changing a trip, against 2,000 trips`, changeOne.large / changeOne.small, 1.5);
  reportFigure(`${place}: changing a trip`, changeOne.large, 1, ' ms');
  reportFigure(`${place}: changing a trip and its place in the lists`, moveOne.large, 1, ' ms');
  reportFigure(`${place}: adding the 10,000th point, against the 1,000th`, growRoute.long / growRoute.short, 1.5);
  reportFigure(`${place}: storing 20,000 trips, against bare inserts`, storeMany.engine / storeMany.bare, 3);
  reportFigure(`${place}: reviewing 500 trips one by one`, reviewMany, 1000, ' ms');
}
