import { findChromium } from './chromium.mjs';
import { exportTestedPhoneApp, exportTestedWebApp } from './export.mjs';
import { installPackages } from './install.mjs';
import { run } from './run.mjs';

const start = Date.now();
const chromium = findChromium();
await installPackages({ forTests: true });

const quiet = { quiet: true, env: { NO_COLOR: '1' } };
/** The checks of a group run side by side. Those that watch the clock come last, each with the machine to itself. */
const groups = [
  [
    ['types', () => run('npx', ['tsc', '-p', 'tsconfig.json'], quiet)],
    ['types for phones', () => run('npx', ['tsc', '-p', 'tsconfig.native.json'], quiet)],
    ['lint', () => run('npm', ['run', 'lint'], quiet)],
    ['web app', exportTestedWebApp],
    ['Android bundle', () => exportTestedPhoneApp('android')],
    ['iOS bundle', () => exportTestedPhoneApp('ios')],
  ],
  [
    ['unit tests', () => run('npx', ['vitest', 'run', '--silent=passed-only'], quiet)],
    ['phone app', () => run('npx', ['vitest', 'run', '-c', 'vitest.phone.mts'], quiet)],
  ],
  [
    [
      'journeys in Chromium',
      () =>
        run('npx', ['vitest', 'run', '-c', 'vitest.journeys.mts'], {
          ...quiet,
          env: { ...quiet.env, JORVELA_CHROMIUM: chromium },
        }),
    ],
  ],
];

const failed = [];
for (const group of groups) {
  await Promise.all(group.map(([name, check]) => report(name, check)));
}
console.log(failed.length === 0 ? `All passed (${getSeconds(start)} s)` : `Failed: ${failed.join(', ')}`);
process.exit(failed.length === 0 ? 0 : 1);

async function report(name, check) {
  const checkStart = Date.now();
  const { code, output } = await check();
  const count = /^\s*Tests\s+(.*)$/m.exec(output)?.[1] ?? '';
  console.log(`${code === 0 ? 'ok    ' : 'FAILED'} ${name} (${getSeconds(checkStart)} s) ${count}`.trimEnd());
  if (code !== 0) {
    console.log(output);
    failed.push(name);
  }
}

function getSeconds(since) {
  return ((Date.now() - since) / 1000).toFixed(1);
}
