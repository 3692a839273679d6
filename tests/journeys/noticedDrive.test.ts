import type { Page } from 'playwright-core';
import { afterEach, expect, test } from 'vitest';
import { type Journey, startJourney } from './driver';
import { press, signUpWithGoogle, skipSetup } from './steps';

let journey: Journey;

afterEach(() => journey.end());

/** The browser stamps its positions with the real time, and the page's clock runs ahead of it. */
const FOLLOW_CLOCK = `
  const times = new WeakMap();
  Object.defineProperty(GeolocationPosition.prototype, 'timestamp', {
    get() {
      if (!times.has(this)) times.set(this, Date.now());
      return times.get(this);
    },
  });
  globalThis.heard = 0;
  const { watchPosition, clearWatch } = Geolocation.prototype;
  globalThis.watches = new Set();
  Geolocation.prototype.watchPosition = function (onPosition, ...rest) {
    const id = watchPosition.call(this, (position) => {
      onPosition(position);
      globalThis.heard += 1;
    }, ...rest);
    globalThis.watches.add(id);
    return id;
  };
  Geolocation.prototype.clearWatch = function (id) {
    globalThis.watches.delete(id);
    clearWatch.call(this, id);
  };
`;

declare global {
  /** Positions that the app was told. */
  var heard: number;
  /** Those that follow the position now. */
  var watches: Set<number>;
}

/** In metres, to the northeast. */
let driven = 0;

async function move(page: Page, seconds: number, speed: number, accuracy = 5): Promise<void> {
  const step = 5;
  for (let second = 0; second < seconds; second += step) {
    driven += speed * step;
    await page.clock.runFor(step * 1000);
    const heard = await page.evaluate(() => globalThis.heard);
    const degrees = driven / 111_195 / Math.SQRT2;
    const latitude = 57.69 + degrees;
    const longitude = 11.95 + degrees / Math.cos((57.69 * Math.PI) / 180);
    await journey.context.setGeolocation({ latitude, longitude, accuracy });
    if (speed > 0) {
      await page.waitForFunction((before) => globalThis.watches.size === 0 || globalThis.heard > before, heard, {
        polling: 20,
      });
    }
  }
}

async function stand(page: Page, minutes: number): Promise<void> {
  for (let part = 0; part < minutes * 2; part += 1) {
    await page.clock.runFor(30_000);
    await page.waitForTimeout(50);
  }
}

const setHidden = (page: Page, isHidden: boolean) =>
  page.evaluate(
    (state) => {
      Object.defineProperty(document, 'visibilityState', { value: state, configurable: true });
      document.dispatchEvent(new Event('visibilitychange'));
    },
    isHidden ? 'hidden' : 'visible',
  );

const isFollowed = (page: Page) => page.evaluate(() => globalThis.watches.size > 0);

test('a drive with a stop, a tunnel and a hidden page becomes one trip without a press, and a walk none', async () => {
  journey = await startJourney({ beforeApp: FOLLOW_CLOCK });
  const { context, page, errors } = journey;
  driven = 0;
  await context.setGeolocation({ latitude: 57.69, longitude: 11.95, accuracy: 5 });
  await context.clock.install({ time: Date.now() - 2 * 60 * 60_000 });
  await journey.open();
  await signUpWithGoogle(page);
  expect(await isFollowed(page)).toBe(false);
  await skipSetup(page);
  await expect.poll(() => isFollowed(page)).toBe(true);

  await page.getByText('Keep Jorvela open').waitFor();
  await move(page, 300, 1.4);
  await stand(page, 1);
  expect(await page.getByRole('button', { name: 'Stop' }).count()).toBe(0);

  await move(page, 120, 12);
  await page.getByRole('button', { name: 'Stop' }).waitFor();
  await stand(page, 4);
  await move(page, 60, 12);
  // A tunnel.
  await page.clock.runFor(90_000);
  driven += 90 * 12;
  await move(page, 60, 12);
  await setHidden(page, true);
  await page.clock.runFor(120_000);
  driven += 120 * 12;
  await setHidden(page, false);
  await move(page, 60, 12);
  await stand(page, 9);

  await press(page, 'Mark as reviewed');
  await page.getByRole('tab', { name: 'Trips' }).click();
  // All of its 6 km.
  const distance = page.getByText(/^3\.[78]\d mi$/).locator('visible=true');
  await distance.first().waitFor();
  expect(errors).toEqual([]);
});
