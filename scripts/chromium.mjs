import { existsSync } from 'node:fs';
import { findOnPath } from './run.mjs';

/** The browser for the journeys: the setting JORVELA_CHROMIUM, or a Chromium on the PATH. */
export function findChromium() {
  const path =
    process.env.JORVELA_CHROMIUM ||
    findOnPath(['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']);
  if (!path || !existsSync(path)) {
    console.error(
      'No Chromium found: install it (Debian: apt-get install chromium) or set JORVELA_CHROMIUM to its full path.',
    );
    process.exit(1);
  }
  return path;
}
