import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { runTestServer } from './testing/testServer';

const PATH = '/storage/diagnostics/7/tracking/a.txt';

const server = runTestServer({ maxDiagnosticsBytes: 1000 + 3 * 4096 });

async function signIn(): Promise<string> {
  const answer = await fetch(`${server.address}/storage/diagnostics/sign-in`, { method: 'POST' });
  return `Bearer ${(await answer.json()).token}`;
}

const put = async (authorization: string, body: string, path = PATH) =>
  (await fetch(server.address + path, { method: 'PUT', headers: { authorization }, body })).status;

const readLog = () => readFileSync(join(server.folder, 'data', PATH.replace('/storage', '')), 'utf8');

test('a signed-in phone stores its file, also after a restart, and nobody reads it over the network', async () => {
  const owner = await signIn();
  expect(await put(owner, 'first')).toBe(204);
  await server.restart();
  expect(await put(owner, 'Track: ærø')).toBe(204);
  expect(readLog()).toBe('Track: ærø');
  expect(readdirSync(join(server.folder, 'data/diagnostics/7/tracking'))).toHaveLength(1);
  expect(await server.getStatus('GET', PATH)).toBe(404);
});

test("nobody writes over another's file, and all files together have a limit", async () => {
  const owner = await signIn();
  const other = await signIn();
  expect(await put(owner, 'mine')).toBe(204);
  expect(await put(other, 'yours')).toBe(204);
  expect(readLog()).toBe('mine');
  expect(readFileSync(join(server.folder, 'data/diagnostics/7/tracking/a-2.txt'), 'utf8')).toBe('yours');
  expect(await put(other, '')).toBe(204);

  expect(await put(other, 'x'.repeat(900), '/storage/diagnostics/8/tracking/b.txt')).toBe(204);
  expect(await put(owner, 'x'.repeat(101))).toBe(507);
  expect(await put(owner, 'x'.repeat(100))).toBe(204);
  // An empty file takes room too.
  expect(await put(owner, '', '/storage/diagnostics/7/tracking/c.txt')).toBe(507);
});

test('a file that cannot be stored leaves nothing behind', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const owner = await signIn();
  await put(owner, 'first');
  const file = join(server.folder, 'data/diagnostics/7/tracking/a.txt');
  rmSync(file);
  mkdirSync(join(file, 'in the way'), { recursive: true });
  expect(await put(owner, 'second')).toBe(500);
  expect(readdirSync(join(server.folder, 'data/diagnostics/7/tracking'))).toEqual(['a.txt']);
  expect(log).toHaveBeenCalledOnce();
  log.mockRestore();
});

test('strangers, large files and paths that leave the bucket are refused', async () => {
  const authorization = await signIn();
  expect(await server.getStatus('PUT', PATH)).toBe(401);
  expect(await server.getStatus('PUT', PATH, { authorization: `Bearer ${'0'.repeat(64)}` })).toBe(401);
  const tooLong = { authorization, 'content-length': String(60 * 1024 * 1024) };
  expect(await server.getStatus('PUT', PATH, tooLong)).toBe(413);
  for (const outside of [
    '7/tracking/..%2f..%2f..%2fa.txt',
    '../tracking/a.txt',
    '%2e%2e/tracking/a.txt',
    '7/other/a.txt',
  ]) {
    expect(
      await server.getStatus('PUT', `/storage/diagnostics/${outside}`, { authorization }),
      outside,
    ).toBeGreaterThanOrEqual(400);
  }
  expect(existsSync(join(server.folder, 'data/diagnostics'))).toBe(false);
});
