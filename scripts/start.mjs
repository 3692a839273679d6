import { installPackages } from './install.mjs';
import { loadSettings } from './run.mjs';

await installPackages();
const { exportApp } = await import('./export.mjs');
console.log('Building the web app if it changed ...');
const { code, output } = await exportApp('web', 'dist/web');
if (code !== 0) {
  console.error(output);
  process.exit(1);
}
// Only now: the web app holds no key of the phone apps, nor any other secret.
loadSettings();
// Lets Node read the server's TypeScript.
await import('tsx');
await import('../server/main.ts');
