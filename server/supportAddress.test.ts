import { createHash } from 'node:crypto';
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { runTestServer } from './testing/testServer';

const settings = { supportEmail: '"help" $& <us@example.org>' };
const server = runTestServer(settings, (folder) => {
  mkdirSync(join(folder, 'web'));
  writeFileSync(join(folder, 'web/index.html'), '<meta name="support-email" content="" />');
  writeFileSync(join(folder, 'web/files.json'), '{"version":"1","files":{"/":"old","/app.js":"same"}}');
});
const read = async (path: string) => (await fetch(`${server.address}${path}`)).text();

test('gives the web app a new version when the support address changes', async () => {
  const page = await read('/');
  expect(page).toContain('content="&quot;help&quot; $&amp; &lt;us@example.org&gt;"');
  const { version, files } = JSON.parse(await read('/files.json'));
  expect(files).toEqual({ '/': createHash('sha256').update(page).digest('hex'), '/app.js': 'same' });

  settings.supportEmail = 'us@example.org';
  await server.restart();
  expect(JSON.parse(await read('/files.json')).version).not.toBe(version);
});
