import type { Page } from 'playwright-core';
import { beforeAll, test, vi } from 'vitest';
import { startJourney } from '../journeys/driver';
import exportApp from '../journeys/exportApp';
import { openMadeUpAccount } from '../journeys/madeUpAccount';
import { reportFigure } from './figure';
import { getMedian } from './median';

vi.setConfig({ testTimeout: 900_000 });

const OPENINGS = 7;

beforeAll(exportApp);

/** Milliseconds from the press to the frame that shows what it was for. */
function timePress(page: Page, name: string, awaited: string): Promise<number> {
  return page.evaluate(
    `new Promise((resolve) => {
      const control = [...document.querySelectorAll('[role=tab],[role=button]')]
        .find((one) => (one.getAttribute('aria-label') ?? one.textContent).endsWith(${JSON.stringify(name)}));
      const start = performance.now();
      const look = () => requestAnimationFrame(
        document.querySelector(${JSON.stringify(awaited)}) ? () => resolve(performance.now() - start) : look,
      );
      control.click();
      look();
    })`,
  );
}

/** Scrolls up as a strong fling does. Gives how many frames showed a hole, or rows that moved otherwise than the list. */
function fling(page: Page): Promise<{ holes: number; jumps: number; frames: number }> {
  return page.evaluate(
    `new Promise((resolve) => {
      const list = [...document.querySelectorAll('div')]
        .find((one) => getComputedStyle(one).flexDirection === 'column-reverse');
      const rows = [...list.querySelectorAll('div')].find((one) => one.childElementCount > 5);
      const { top, bottom } = list.getBoundingClientRect();
      const result = { holes: 0, jumps: 0, frames: 0 };
      let speed = 130;
      let followed;
      const frame = () => {
        const points = [top + 5, (top + bottom) / 2, bottom - 5];
        result.holes += points.some((y) => document.elementFromPoint(195, y) === rows);
        if (followed?.row.isConnected) {
          const moved = followed.row.getBoundingClientRect().top - followed.top;
          result.jumps += Math.abs(moved - (followed.at - list.scrollTop)) > 2;
        }
        const row = [...rows.children].find((one) => one.getBoundingClientRect().top > top);
        followed = row && { row, top: row.getBoundingClientRect().top, at: list.scrollTop };
        result.frames += 1;
        speed *= 0.995;
        list.scrollTop -= speed;
        if (speed > 10) requestAnimationFrame(frame); else resolve(result);
      };
      frame();
    })`,
  );
}

async function measure(tripCount: number) {
  const journey = await startJourney();
  const { page } = journey;
  // The first sync of a long log takes its time.
  page.setDefaultTimeout(300_000);
  await openMadeUpAccount(journey, tripCount);
  const list: number[] = [];
  const periods: number[] = [];
  for (let opening = 0; opening < OPENINGS; opening++) {
    await journey.open();
    await page.getByRole('tab').first().waitFor();
    // The app does then what it left for later.
    await page.waitForTimeout(3000);
    list.push(await timePress(page, 'Trips', '[data-testid=return-trip-button-testID]'));
    await page.waitForTimeout(1000);
    periods.push(await timePress(page, 'Choose a month', '[role=dialog] h3'));
  }
  await page.keyboard.press('Escape');
  await page.waitForTimeout(1000);
  const flung = await fling(page);
  await journey.end();
  return { list: getMedian(list), periods: getMedian(periods), flung };
}

test('the trip list of a person with 20,000 trips', async () => {
  const small = await measure(2000);
  const large = await measure(20_000);
  reportFigure('trip list, from the press to its newest trips', large.list, 300, ' ms');
  reportFigure('trip list, against 2,000 trips', large.list / small.list, 1.5);
  reportFigure('sums of weeks, from the press to the latest of them', large.periods, 200, ' ms');
  reportFigure(`frames with a hole, of ${large.flung.frames} of a fling`, large.flung.holes, 0);
  reportFigure('frames in which a row jumped', large.flung.jumps, 0);
});
