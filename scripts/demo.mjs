import { installPackages } from './install.mjs';

await installPackages();
// Lets Node read the server's TypeScript.
await import('tsx');
await import('../server/demo/main.ts');
