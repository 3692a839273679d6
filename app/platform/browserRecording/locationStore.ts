import { fileSystem } from '../fileSystem';
import type { SdkLocation } from '../locationSdk.types';

const FILE = 'location-sdk-locations.txt';

/**
 * All recorded locations until the app destroys them. Each is a line in a file, so that adding a location doesn't
 * rewrite the others.
 */
interface LocationStore {
  add(location: SdkLocation): Promise<void>;
  getAll(): Promise<SdkLocation[]>;
  getLatest(): Promise<SdkLocation | undefined>;
  clear(): Promise<void>;
}

export function createLocationStore(): LocationStore {
  let locations: SdkLocation[] | undefined;

  async function open(): Promise<SdkLocation[]> {
    locations ??= await load();
    return locations;
  }

  return {
    async add(location) {
      (await open()).push(location);
      await fileSystem()
        .appendText(getPath(), `${JSON.stringify(location)}\n`)
        .catch(() => {});
    },
    getAll: async () => structuredClone(await open()),
    getLatest: async () => (await open()).at(-1),
    async clear() {
      locations = [];
      await fileSystem().delete(getPath());
    },
  };
}

async function load(): Promise<SdkLocation[]> {
  try {
    const lines = (await fileSystem().readText(getPath())).split('\n');
    return lines.filter((line) => line !== '').map((line) => JSON.parse(line));
  } catch {
    return [];
  }
}

function getPath(): string {
  return `${fileSystem().documentsFolder}/${FILE}`;
}
