import { keyValueStorage } from '../foundation/keyValueStorage';
import { sqlite } from '../platform/sqlite';

/** Brings up what the first screen stands on. The database may have to wait until another tab lets go of the log. */
export async function appInitialization(): Promise<void> {
  await keyValueStorage.initialize();
  await sqlite().initialize();
}
