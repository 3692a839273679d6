import type { KeyValueStore } from '../keyValueStore.types';

/** Stands in for the phone's store in tests; `values` can be filled and looked at. */
export function createMemoryKeyValueStore(values = new Map<string, string>()): KeyValueStore {
  return {
    getAll: async () => new Map(values),
    get: async (key) => values.get(key),
    set: async (key, value) => {
      values.set(key, value);
    },
    remove: async (...keys) => {
      for (const key of keys) {
        values.delete(key);
      }
    },
  };
}
