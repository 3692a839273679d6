import { beforeEach, expect, it } from 'vitest';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { StringValueStorage } from '../foundation/singleValueStorage';
import { StorageKey } from '../foundation/storageKeys';
import { getJoiningProgress } from './joiningProgress';
import { getSetupProgress } from './setupProgress';

beforeEach(() => keyValueStorage.initialize());

it.each(['{"step":', 'null', '7'])('takes %s for no progress, so that the app still starts', (text) => {
  new StringValueStorage(StorageKey.JOINING_PROGRESS, { userIndependent: true }).set(text);
  new StringValueStorage(StorageKey.SETUP_PROGRESS).set(text);
  expect(getJoiningProgress()).toBeUndefined();
  expect(getSetupProgress()).toBeUndefined();
});
