import { StringValueStorage } from '../database/singleValueStorage';
import { readStoredObject } from '../foundation/readStoredObject';
import { StorageKey } from '../foundation/storageKeys';
import { type ControlFlowAction, ControlFlowActions } from '../store/controlFlowNames';
import type { SignupState } from '../store/slices/signupSlice';

/** How far a person came on the way into the app: the step that was opened last, and what later steps need to know. */
interface SetupProgress
  extends Partial<
    Pick<SignupState, 'federationTypeInProgress' | 'locationIdHome' | 'locationIdWork' | 'locationIdCustom'>
  > {
  action: ControlFlowAction;
  /** Until the first sync has brought the person's records, which hold it from then on. */
  authToken?: string;
  /** Whether that sync is the one of a new account. */
  isSignup?: boolean;
}

const storage = () => new StringValueStorage(StorageKey.SETUP_PROGRESS);

/** Nothing for who has come into the app, or stopped at a step that only another version has. */
export function getSetupProgress(): SetupProgress | undefined {
  const progress = readStoredObject<SetupProgress>(storage(), 'setupProgress # getSetupProgress');
  return progress && Object.hasOwn(ControlFlowActions, progress.action) ? progress : undefined;
}

/** Whoever closes the app during the first sync is still signed in. */
export const saveFirstSync = (sync: Pick<SetupProgress, 'authToken' | 'isSignup' | 'federationTypeInProgress'>): void =>
  saveSetupProgress({ action: 'DO_INITIAL_SYNC', ...sync });

export const saveSetupProgress = (progress: SetupProgress): void => storage().set(JSON.stringify(progress));
export const clearSetupProgress = (): void => storage().remove();
