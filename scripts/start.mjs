import { installPackages } from './install.mjs';

await installPackages();
const { exportApp } = await import('./export.mjs');
console.log('Building the web app if it changed ...');
const { code, output } = await exportApp('web', 'dist/web');
if (code !== 0) {
  console.error(output);
  process.exit(1);
}
// Lets Node read the server's TypeScript.
await import('tsx');
await import('../server/main.ts');
