import type { SecureRandom } from './secureRandom.types';
import { defineService } from './service';

// Don't use `crypto.randomUUID`: it is missing on plain http pages, except on localhost.
export const secureRandom = defineService<SecureRandom>(() => ({
  getBytes: (count) => crypto.getRandomValues(new Uint8Array(count)),
}));
