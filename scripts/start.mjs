import { loadSettings } from './run.mjs';

if (process.argv.includes('--dev')) {
  await import('./develop.mjs');
  process.exit();
}
await import('./build.mjs');
// Load the settings after the build, so that the web app doesn't contain keys for the phone apps, or other secrets.
loadSettings();
// Lets Node read the server's TypeScript.
await import('tsx');
await import('../server/main.ts');
