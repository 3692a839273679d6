import AsyncStorage from '@react-native-async-storage/async-storage';
import type { KeyValueStore } from './keyValueStore.types';
import { defineService } from './service';

export const keyValueStore = defineService<KeyValueStore>(() => ({
  async getAll() {
    const pairs = await AsyncStorage.multiGet(await AsyncStorage.getAllKeys());
    return new Map(pairs.map(([key, value]) => [key, value ?? '']));
  },
  get: async (key) => (await AsyncStorage.getItem(key)) ?? undefined,
  set: (key, value) => AsyncStorage.setItem(key, value),
  remove: (...keys) => AsyncStorage.multiRemove(keys),
}));
