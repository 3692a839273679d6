import { getRandomBytes } from 'expo-crypto';
import type { SecureRandom } from './secureRandom.types';
import { defineService } from './service';

export const secureRandom = defineService<SecureRandom>(() => ({ getBytes: getRandomBytes }));
