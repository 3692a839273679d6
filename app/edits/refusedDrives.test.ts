import { expect, it } from 'vitest';
import { initRealm } from '../database/userDatabase';
import { UserState } from '../database/userState';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { StorageKey } from '../foundation/storageKeys';
import { isDriveRefused, refuseDrive } from './refusedDrives';
import { getUnseenDrives } from './unseenDrive';

it.each(['[{"from":{"la', '{}', 'null'])('treats damaged lists of unseen and refused drives as empty: %s', (text) => {
  UserState.set({ userId: 'anna' });
  initRealm('anna');
  keyValueStorage.set(`${StorageKey.UNSEEN_WAYS}_anna`, text);
  keyValueStorage.set(`${StorageKey.REFUSED_WAYS}_anna`, text);
  expect(getUnseenDrives()).toEqual([]);
  const drive = { from: { lat: 55, lon: 12 }, to: { lat: 56, lon: 12 } };
  expect(isDriveRefused(drive)).toBe(false);
  refuseDrive(drive, true);
  expect(isDriveRefused(drive)).toBe(true);
});
