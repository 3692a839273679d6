import { expect, it, vi } from 'vitest';
import { createMemoryKeyValueStore } from '../platform/testing/memoryKeyValueStore';

/** Starts the app anew over what is on the phone; `store` is how the phone differs from a working one. */
async function restart(stored: Map<string, string>, store: Partial<ReturnType<typeof createMemoryKeyValueStore>> = {}) {
  vi.resetModules();
  const { replaceService } = await import('../platform/service');
  const { keyValueStore } = await import('../platform/keyValueStore');
  replaceService(keyValueStore, { ...createMemoryKeyValueStore(stored), ...store });
  return import('./keyValueStorage');
}

it('shows changes at once and keeps them across a restart', async () => {
  const stored = new Map([['old', '1']]);
  const first = (await restart(stored)).keyValueStorage;
  await first.initialize();
  first.set('new', '2');
  first.remove('old');
  expect([first.get('new'), first.get('old'), first.getAllKeys()]).toEqual(['2', undefined, ['new']]);

  const second = (await restart(stored)).keyValueStorage;
  await second.initialize();
  expect(second.getAllKeys()).toEqual(['new']);
});

it('keeps what was changed before the load ended, beside what was stored', async () => {
  const { keyValueStorage } = await restart(new Map(Object.entries({ a: 'stored', b: 'stored', c: 'stored' })));
  expect(keyValueStorage.get('a')).toBeUndefined();
  keyValueStorage.set('a', 'early');
  const loading = [keyValueStorage.initialize(), keyValueStorage.initialize()];
  keyValueStorage.remove('c');
  await Promise.all(loading);
  expect(['a', 'b', 'c'].map(keyValueStorage.get)).toEqual(['early', 'stored', undefined]);
});

it.each([true, false])('clears memory and phone (loaded before: %s)', async (loaded) => {
  const stored = new Map(Object.entries({ a: '1', b: '2' }));
  const { keyValueStorage } = await restart(stored);
  if (loaded) {
    await keyValueStorage.initialize();
  }
  await keyValueStorage.clear();
  expect([stored.size, keyValueStorage.getAllKeys()]).toEqual([0, []]);
});

it('leaves alone what the data migrations noted, so that a logout does not repeat their repairs', async () => {
  const flag = 'DidCheckToEnableAutoTrackingIfDisabledDuringMigration';
  const stored = new Map(Object.entries({ a: '1', [flag]: '1' }));
  const { keyValueStorage } = await restart(stored);
  await keyValueStorage.initialize();
  await keyValueStorage.clear();
  expect([...stored.keys()]).toEqual([flag]);
});

it('goes on from memory when the phone refuses to read or write, and can load later', async () => {
  const refuse = () => Promise.reject(new Error('refused'));
  const getAll = vi.fn(async () => new Map([['a', '1']])).mockImplementationOnce(refuse);
  const { keyValueStorage, isKeyValueStorageInitialized } = await restart(new Map(), {
    getAll,
    set: refuse,
    remove: refuse,
  });
  await keyValueStorage.initialize();
  expect(isKeyValueStorageInitialized()).toBe(false);
  await keyValueStorage.initialize();
  expect(isKeyValueStorageInitialized()).toBe(true);

  await expect(keyValueStorage.set('b', '2')).rejects.toThrow('refused');
  await keyValueStorage.remove('a');
  expect([keyValueStorage.get('a'), keyValueStorage.get('b')]).toEqual([undefined, '2']);
});
