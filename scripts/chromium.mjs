import { existsSync } from 'node:fs';
import { createRequire } from 'node:module';
import { findOnPath } from './run.mjs';

/** The browser for the journeys: that of the setting JORVELA_CHROMIUM, a Chromium on the PATH, or Chrome or Edge. */
export function findChromium() {
  const path =
    process.env.JORVELA_CHROMIUM ||
    findOnPath(['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']) ||
    findInstalled('chrome') ||
    findInstalled('msedge');
  if (!path || !existsSync(path)) {
    console.error(
      'No Chromium or Chrome found: install one (Debian: apt-get install chromium chromium-headless-shell), or name yours in JORVELA_CHROMIUM.',
    );
    process.exit(1);
  }
  return path;
}

/** Debian has one that never draws a window, and takes less of the machine. Who names a browser gets that one. */
export function findHeadlessChromium() {
  return (!process.env.JORVELA_CHROMIUM && findOnPath(['chromium-headless-shell'])) || findChromium();
}

/** On Windows and macOS, browsers are not on the PATH. Playwright knows where they lie. */
function findInstalled(channel) {
  const { registry } = createRequire(import.meta.url)('playwright-core/lib/coreBundle').registry;
  return registry.findExecutable(channel).executablePath();
}
