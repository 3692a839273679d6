import type { ObjectDatabase } from './engine/types';
import type { UserDataAccess } from './userDatabase';

/**
 * The open files of this process, in a module of their own so that the set-up of the tests can close them without loading
 * all that lies above.
 */
export const openDatabases: {
  user?: { userId: string; realm: ObjectDatabase; daos: UserDataAccess };
  state?: ObjectDatabase;
} = {};

export function closeDatabases(): void {
  openDatabases.user?.realm.close();
  openDatabases.state?.close();
  openDatabases.user = undefined;
  openDatabases.state = undefined;
}
