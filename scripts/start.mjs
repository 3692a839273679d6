import { loadSettings } from './run.mjs';

if (process.argv.includes('--dev')) {
  await import('./develop.mjs');
  process.exit();
}
await import('./build.mjs');
// Only now: the web app holds no key of the phone apps, nor any other secret.
loadSettings();
// Lets Node read the server's TypeScript.
await import('tsx');
await import('../server/main.ts');
