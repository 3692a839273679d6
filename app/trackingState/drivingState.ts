import { BooleanValueStorage } from '../database/singleValueStorage';
import { StorageKey } from '../foundation/storageKeys';

const getStorage = () => new BooleanValueStorage(StorageKey.DRIVING_STATE);

/** Whether the phone last told of the start of a drive, and not yet of its end. */
export function isDriving(): boolean {
  return getStorage().get() ?? false;
}

export function setIsDriving(isDriving: boolean): void {
  getStorage().set(isDriving);
}
