import { findChromium } from './chromium.mjs';
import { installPackages } from './install.mjs';
import { run } from './run.mjs';

const env = { JORVELA_CHROMIUM: findChromium() };
await installPackages({ forTests: true });
process.exit((await run('npx', ['vitest', 'run', '-c', 'vitest.bench.mts', ...process.argv.slice(2)], { env })).code);
