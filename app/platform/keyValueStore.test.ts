// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { keyValueStore } from './keyValueStore';
import { resetProcessState } from './processState';

beforeEach(() => {
  resetProcessState();
  localStorage.clear();
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

it('ignores values that other code has stored in the browser', async () => {
  localStorage.setItem('foreign', 'x');
  await keyValueStore().set('A', '1');
  await keyValueStore().set('B', '');
  expect(await keyValueStore().getAll()).toEqual(
    new Map([
      ['A', '1'],
      ['B', ''],
    ]),
  );
  await keyValueStore().remove('A', 'B', 'C');
  expect(await keyValueStore().getAll()).toEqual(new Map());
  expect(localStorage.getItem('foreign')).toBe('x');
});

it('keeps the old value if there is no room for the new one', async () => {
  await keyValueStore().set('A', 'old');
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  await expect(keyValueStore().set('A', 'new')).rejects.toThrow('full');
  expect(await keyValueStore().get('A')).toBe('old');
});

it('returns no values if the browser blocks storage', async () => {
  vi.stubGlobal('localStorage', undefined);
  expect(await keyValueStore().getAll()).toEqual(new Map());
  await expect(keyValueStore().set('A', '1')).rejects.toThrow('blocks');
});
