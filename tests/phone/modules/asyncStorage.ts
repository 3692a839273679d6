import type { ModuleTable } from './modules';

type Callback = (error?: object | null, result?: unknown) => void;

/** Follows @react-native-async-storage: AsyncStorageModule.java. What it stores outlives the process. */
export const asyncStorage: ModuleTable = {
  RNCAsyncStorage: ({ engine, phone: { storedValues } }) => ({
    getAllKeys: (callback: Callback) => engine.schedule(() => callback(null, [...storedValues.keys()])),
    multiGet: (keys: string[], callback: Callback) =>
      engine.schedule(() =>
        callback(
          null,
          keys.map((key) => [key, storedValues.get(key) ?? null]),
        ),
      ),
    multiSet(pairs: [string, string][], callback: Callback) {
      for (const [key, value] of pairs) {
        storedValues.set(key, value);
      }
      engine.schedule(() => callback());
    },
    multiRemove(keys: string[], callback: Callback) {
      for (const key of keys) {
        storedValues.delete(key);
      }
      engine.schedule(() => callback());
    },
  }),
};
