import { existsSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { request } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import type { Fault } from './faults';
import { type RunningServer, startServer } from './server';

const HASH = '0123456789abcdef0123456789abcdef';

let folder: string;
let faults: Fault[];
let server: RunningServer;

beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'jorvela-server-'));
  mkdirSync(join(folder, 'web/js'), { recursive: true });
  writeFileSync(join(folder, 'web/index.html'), '<title>Jorvela</title>');
  writeFileSync(join(folder, `web/js/index-${HASH}.js`), 'start()');
  writeFileSync(join(folder, 'secret.txt'), 'secret');
  faults = [];
  server = await startServer(getSettings(0), faults);
});

afterEach(async () => {
  await server.stop();
  rmSync(folder, { recursive: true });
});

const getSettings = (port: number) => ({
  port,
  host: '127.0.0.1',
  dataFolder: join(folder, 'data'),
  webFolder: join(folder, 'web'),
});

/** `fetch` would tidy "/../" away before the server sees it. */
function getStatus(method: string, path: string, headers: Record<string, string> = {}): Promise<number | undefined> {
  return new Promise((resolve, reject) => {
    request(server.address, { method, path, headers }, (response) => {
      response.resume();
      resolve(response.statusCode);
    })
      .on('error', reject)
      .end(method === 'PUT' ? 'log' : undefined);
  });
}

test('serves the web app: its page always fresh, hashed files kept for ever, nothing outside its folder', async () => {
  const page = await fetch(`${server.address}/?from=icon`);
  expect(await page.text()).toBe('<title>Jorvela</title>');
  expect(page.headers.get('cache-control')).toBe('no-cache');
  const script = await fetch(`${server.address}/js/index-${HASH}.js`);
  expect(await script.text()).toBe('start()');
  expect(script.headers.get('cache-control')).toContain('immutable');
  for (const path of [
    '/../secret.txt',
    '/%2e%2e/secret.txt',
    '/js/..%2f..%2fsecret.txt',
    '//secret.txt',
    '/no-such-page',
  ]) {
    expect(await getStatus('GET', path), path).toBe(404);
  }
});

test('a page from another address may send the headers of the app', async () => {
  const answer = await fetch(`${server.address}/jv-services/graphql`, { method: 'OPTIONS' });
  expect(answer.status).toBe(204);
  expect(answer.headers.get('access-control-allow-origin')).toBe('*');
  expect(answer.headers.get('access-control-allow-headers')).toMatch(/Authorization.*jv-schema-version.*MetaUpdatedAt/);
});

test('a port that is taken is reported', async () => {
  const port = Number(new URL(server.address).port);
  await expect(startServer(getSettings(port))).rejects.toMatchObject({ code: 'EADDRINUSE' });
});

test('what is stored outlives the server', async () => {
  const { token } = await signIn();
  await server.stop();
  server = await startServer(getSettings(0));
  expect(await getStatus('PUT', '/storage/diagnostics/7/tracking/a.txt', { authorization: `Bearer ${token}` })).toBe(
    204,
  );
});

test('faults: slow, failing, unreachable, and well again', async () => {
  faults.push({ path: '/health', status: 503, delayMillis: 50 });
  const start = performance.now();
  expect((await fetch(`${server.address}/health`)).status).toBe(503);
  expect(performance.now() - start).toBeGreaterThan(45);
  faults[0] = { path: '/health', refuse: true };
  await expect(fetch(`${server.address}/health`)).rejects.toThrow();
  faults.pop();
  expect(await (await fetch(`${server.address}/health`)).json()).toEqual({ status: 'ok' });
});

describe('translations', () => {
  const QUERY = `query LatestTranslationsQuery($manifest: [MobileAppTranslationsState!]!) {
    latestTranslations(manifest: $manifest) { locale uri revisionHash }
  }`;

  async function ask(
    manifest: unknown,
  ): Promise<{ data?: { latestTranslations: Record<string, string>[] }; errors?: unknown[] }> {
    const answer = await fetch(`${server.address}/jv-services/graphql`, {
      method: 'POST',
      headers: { 'content-type': 'application/json', 'jv-schema-version': '2' },
      body: JSON.stringify({ query: QUERY, variables: { manifest }, operationName: 'LatestTranslationsQuery' }),
    });
    return await answer.json();
  }

  test('a corrected table is offered once to a phone that lacks it', async () => {
    mkdirSync(join(folder, 'data/translations'));
    writeFileSync(join(folder, 'data/translations/da.json'), '{"welcome":{"title":"Hej"}}');
    const [danish, english] =
      (
        await ask([
          { locale: 'da', revisionHash: 'unknown' },
          { locale: 'en', revisionHash: 'built-in' },
        ])
      ).data?.latestTranslations ?? [];
    expect(await (await fetch(danish?.uri ?? '')).json()).toEqual({ welcome: { title: 'Hej' } });
    expect(english).toEqual({ locale: 'en', revisionHash: 'built-in', uri: null });

    const again = await ask([{ locale: 'da', revisionHash: danish?.revisionHash }]);
    expect(again.data?.latestTranslations).toEqual([{ locale: 'da', revisionHash: danish?.revisionHash, uri: null }]);
  });

  test('a locale cannot name a file elsewhere, and a wrong question gets an error', async () => {
    mkdirSync(join(folder, 'data/translations'));
    writeFileSync(join(folder, 'data/secret.json'), '{}');
    const answer = await ask([{ locale: '../secret', revisionHash: 'x' }]);
    expect(answer.data?.latestTranslations[0]?.uri).toBeNull();
    expect((await ask([{ locale: 'da' }])).errors).toHaveLength(1);
  });
});

async function signIn(): Promise<{ token: string }> {
  return await (await fetch(`${server.address}/storage/diagnostics/sign-in`, { method: 'POST' })).json();
}

describe('storage of diagnostics logs', () => {
  test('a signed-in phone stores its file, and nobody reads it over the network', async () => {
    const { token } = await signIn();
    const path = '/storage/diagnostics/7/tracking/7_tracking_2024-03-05-14-07.txt';
    const put = (body: string) =>
      fetch(server.address + path, { method: 'PUT', headers: { authorization: `Bearer ${token}` }, body });
    expect((await put('first')).status).toBe(204);
    expect((await put('Track: ærø')).status).toBe(204);
    expect(readFileSync(join(folder, 'data/diagnostics/7/tracking/7_tracking_2024-03-05-14-07.txt'), 'utf8')).toBe(
      'Track: ærø',
    );
    expect(readdirSync(join(folder, 'data/diagnostics/7/tracking'))).toHaveLength(1);
    expect((await fetch(server.address + path)).status).toBe(404);
  });

  test('a file that cannot be stored leaves nothing behind', async () => {
    const authorization = `Bearer ${(await signIn()).token}`;
    mkdirSync(join(folder, 'data/diagnostics/7/tracking/a.txt'), { recursive: true });
    expect(await getStatus('PUT', '/storage/diagnostics/7/tracking/a.txt', { authorization })).toBe(500);
    expect(readdirSync(join(folder, 'data/diagnostics/7/tracking'))).toEqual(['a.txt']);
  });

  test('strangers, large files and paths that leave the bucket are refused', async () => {
    const authorization = `Bearer ${(await signIn()).token}`;
    const path = '/storage/diagnostics/7/tracking/a.txt';
    expect(await getStatus('PUT', path)).toBe(401);
    expect(await getStatus('PUT', path, { authorization: `Bearer ${'0'.repeat(64)}` })).toBe(401);
    expect(await getStatus('PUT', path, { authorization, 'content-length': String(60 * 1024 * 1024) })).toBe(413);
    for (const outside of [
      '7/tracking/..%2f..%2f..%2fa.txt',
      '../tracking/a.txt',
      '%2e%2e/tracking/a.txt',
      '7/other/a.txt',
    ]) {
      expect(
        await getStatus('PUT', `/storage/diagnostics/${outside}`, { authorization }),
        outside,
      ).toBeGreaterThanOrEqual(400);
    }
    expect(existsSync(join(folder, 'data/diagnostics'))).toBe(false);
  });
});
