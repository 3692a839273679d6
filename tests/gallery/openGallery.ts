import { readFileSync } from 'node:fs';
import { basename } from 'node:path';
import type { Page } from 'playwright-core';
import { startChromium, type TestBrowser } from '../browser/chromium';
import { installPatientClicks } from '../browser/patientClicks';
import { FOCUSED_CLASS } from './focusedClass';

export interface Gallery {
  browser: TestBrowser;
  /** Opens a page of that size with the fonts and styles of the app. `textScale` is the browser's text size. */
  open(width: number, height: number, textScale?: number): Promise<Page>;
}

export async function startGallery(): Promise<Gallery> {
  const browser = await startChromium('./tests/gallery/gallery.tsx');
  const styles = /<style>(.*?)<\/style>/s
    .exec(readFileSync('public/index.html', 'utf8'))?.[1]
    ?.replace(/:where\((:focus-visible.*)\) \{/, `:where($1, .${FOCUSED_CLASS}) {`);
  return {
    browser,
    async open(width, height, textScale = 1) {
      const page = await browser.openTab();
      installPatientClicks(page);
      await page.route('**/fonts/*', (route) =>
        route.fulfill({ path: `public/fonts/${basename(route.request().url())}` }),
      );
      await page.setViewportSize({ width, height });
      await page.addInitScript(`addEventListener('DOMContentLoaded', () => {
        const style = document.createElement('style');
        style.textContent = ${JSON.stringify(`${styles} html { font-size: ${16 * textScale}px }`)};
        document.head.append(style);
      });`);
      await page.reload();
      await page.waitForFunction('globalThis.entry');
      // Otherwise, texts would change their size as soon as their font arrives.
      await page.evaluate(() => Promise.all([...document.fonts].map((font) => font.load())));
      return page;
    },
  };
}
