import { installPackages } from './install.mjs';
import { run } from './run.mjs';

await installPackages();
const { exportApp } = await import('./export.mjs');
console.log('Building the web app if it changed ...');
const { code, output } = await exportApp('web', 'dist/web');
if (code !== 0) {
  console.error(output);
  process.exit(1);
}
// Ctrl-C reaches the server too, which stops in order; this script ends after it.
process.on('SIGINT', () => {});
process.exit((await run(process.execPath, ['--import', 'tsx', 'server/main.ts'])).code);
