import { afterEach, expect, test, vi } from 'vitest';
import { http } from './http';

afterEach(() => vi.unstubAllGlobals());

test('a request without an answer fails in the same words everywhere, unless it was given up', async () => {
  // As phones say it.
  const failure = new Error('fetch failed: Unable to resolve host');
  vi.stubGlobal('fetch', () => Promise.reject(failure));
  await expect(http().fetch('https://example.com')).rejects.toThrow('Network request failed');
  await expect(http().fetch('https://example.com', { signal: AbortSignal.abort() })).rejects.toBe(failure);
});
