import { processState } from '../platform/processState';

interface SessionValues {
  userDataSynced: boolean;
  /** Of a sign-in on a phone that has none of the person's records yet: the first sync needs it. */
  authTokenFromLogin: string | undefined;
  isFirstUserSession: boolean | undefined;
}

const createValues = (): SessionValues => ({
  userDataSynced: false,
  authTokenFromLogin: undefined,
  isFirstUserSession: undefined,
});

const memory = processState(() => ({ values: undefined as SessionValues | undefined }));

/** What is known of the signed-in person until the logout or the end of the process. */
export const userSessionMemory = {
  get(): Readonly<SessionValues> {
    return memory.values ?? createValues();
  },
  /** A field without a value keeps the one that it had. */
  set({ userDataSynced, authTokenFromLogin, isFirstUserSession }: Partial<SessionValues>): void {
    const former = userSessionMemory.get();
    memory.values = {
      userDataSynced: userDataSynced ?? former.userDataSynced,
      authTokenFromLogin: authTokenFromLogin ?? former.authTokenFromLogin,
      isFirstUserSession: isFirstUserSession ?? former.isFirstUserSession,
    };
  },
  clear(): void {
    memory.values = undefined;
  },
};
