import { findChromium } from './chromium.mjs';
import { exportApp } from './export.mjs';
import { installPackages } from './install.mjs';
import { run } from './run.mjs';

await installPackages();
const chromium = findChromium();

const quiet = { quiet: true };
const checks = [
  ['types', () => run('npx', ['tsc', '-p', 'tsconfig.json'], quiet)],
  ['types for phones', () => run('npx', ['tsc', '-p', 'tsconfig.native.json'], quiet)],
  ['lint', () => run('npx', ['biome', 'check', '--error-on-warnings'], quiet)],
  ['unit tests', () => run('npx', ['vitest', 'run'], quiet)],
  ['web app', () => exportApp('web', 'dist/web')],
  ['Android bundle', () => exportApp('android', 'dist/android')],
  ['iOS bundle', () => exportApp('ios', 'dist/ios')],
  [
    'journeys in Chromium',
    () => run('npx', ['vitest', 'run', '-c', 'vitest.journeys.mts'], { ...quiet, env: { JORVELA_CHROMIUM: chromium } }),
  ],
];

let failed = 0;
for (const [name, check] of checks) {
  const start = Date.now();
  const { code, output } = await check();
  console.log(`${code === 0 ? 'ok    ' : 'FAILED'} ${name} (${((Date.now() - start) / 1000).toFixed(1)} s)`);
  const summary = output.split('\n').filter((line) => /^\s*(Test Files|Tests)\s/.test(line));
  console.log(code === 0 ? summary.join('\n') : output);
  failed += code === 0 ? 0 : 1;
}
console.log(`${checks.length - failed} passed, ${failed} failed`);
process.exit(failed === 0 ? 0 : 1);
