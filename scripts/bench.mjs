import { findChromium } from './chromium.mjs';
import { exportApp } from './export.mjs';
import { installPackages } from './install.mjs';
import { run } from './run.mjs';

await installPackages();
const env = { JORVELA_CHROMIUM: findChromium() };
const built = await exportApp('web', 'dist/web');
if (built.code !== 0) {
  console.error(built.output);
  process.exit(1);
}
process.exit((await run('npx', ['vitest', 'run', '-c', 'vitest.bench.mts', ...process.argv.slice(2)], { env })).code);
