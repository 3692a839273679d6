import { mkdirSync } from 'node:fs';
import { call } from '../browser/chromium';
import { startGallery } from './openGallery';

/** Writes a picture of each board in each window to `test-results/gallery`; arguments choose boards by name. */
const WINDOWS = [
  { name: 'phone', width: 390, height: 844 },
  { name: 'small', width: 320, height: 568 },
  { name: 'large-text', width: 390, height: 844, textScale: 2 },
  { name: 'desktop', width: 1280, height: 800 },
];
const FOLDER = 'test-results/gallery';

async function takePictures(chosen: string[]): Promise<void> {
  mkdirSync(FOLDER, { recursive: true });
  const gallery = await startGallery();
  for (const { name, width, height, textScale } of WINDOWS) {
    const page = await gallery.open(width, height, textScale);
    for (const board of await call<string[]>(page, 'getBoardNames')) {
      if (chosen.length === 0 || chosen.includes(board)) {
        await page.setViewportSize({ width, height });
        await call(page, 'showBoard', board);
        await page.evaluate('document.fonts.ready');
        // Tall enough for all of the board.
        const content = (await page.evaluate(
          'document.querySelector("#root > div > div > div")?.scrollHeight',
        )) as number;
        await page.setViewportSize({ width, height: Math.max(height, Math.ceil(content ?? 0)) });
        // Overlays have come to rest by then.
        await page.waitForTimeout(400);
        await page.screenshot({ path: `${FOLDER}/${board}-${name}.png` });
      }
    }
    await page.close();
  }
  await gallery.browser.close();
}

takePictures(process.argv.slice(2));
