import { installPackages } from './install.mjs';
import { loadSettings } from './run.mjs';

await installPackages();
loadSettings();
// Lets Node read the server's TypeScript.
await import('tsx');
await import('../server/demo/main.ts');
