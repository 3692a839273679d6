import { USER_STATE_SCHEMA_NAME } from './schemas/schemaNames';
import type { UserStateRecord } from './schemas/userState';
import { stateRealm } from './stateDatabase';

export const USER_STATE_ID = 'user_state_id';

const initialUserState: UserStateRecord = {
  id: USER_STATE_ID,
  userId: null,
  activeServerUrlIndex: 0,
  locationDataStreamingType: 0,
  version: 0,
};

/** Who is signed in, and the server in use: the one record of its kind. */
export const UserState = {
  get(): UserStateRecord {
    const stored = stateRealm().get<UserStateRecord>(USER_STATE_SCHEMA_NAME, USER_STATE_ID);
    return stored ?? create();
  },

  /** A field that is left out or undefined keeps its value; null clears. */
  set(fields: Partial<Omit<UserStateRecord, 'id'>>): void {
    UserState.get();
    store({ ...fields, id: USER_STATE_ID });
  },

  /** For the logout; the active server stays. */
  clear(): void {
    initialUserState.activeServerUrlIndex = UserState.get().activeServerUrlIndex;
    UserState.set(initialUserState);
  },
};

function create(): UserStateRecord {
  store(initialUserState);
  return { ...initialUserState };
}

function store(values: Partial<UserStateRecord>): void {
  const realm = stateRealm();
  realm.write(() => realm.upsert(USER_STATE_SCHEMA_NAME, values));
}
