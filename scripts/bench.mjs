import { findChromium } from './chromium.mjs';
import { installPackages } from './install.mjs';
import { runScript } from './run.mjs';

await installPackages({ forTests: true });
const env = { JORVELA_CHROMIUM: findChromium() };
const options = ['run', '-c', 'vitest.bench.mts', ...process.argv.slice(2)];
process.exit((await runScript('node_modules/vitest/vitest.mjs', options, { env })).code);
