import { beforeEach, expect, it } from 'vitest';
import { getAppInstallationRecord } from '../database/autoTrackingSettings';
import { AppInstallationDAO, ChangeDAO, initRealm } from '../database/userDatabase';
import { pushMessages } from '../platform/pushMessages';
import { replaceService } from '../platform/service';
import { AppInstallationUtil } from './appInstallationUtil';

beforeEach(async () => {
  initRealm('anna');
  await AppInstallationUtil.initialize();
  await AppInstallationUtil.initialize();
});

/** The changes since the last call. */
function takeChanges(): string[] {
  const changes = ChangeDAO().getAll();
  const attributes = changes.map(({ attribute }) => attribute);
  ChangeDAO().deleteAllHard([...changes]);
  return attributes;
}

it('sends the whole installation record once, and then only what has changed since the last launch', async () => {
  expect(takeChanges()).toEqual(['all']);
  expect(AppInstallationDAO().getAll()).toHaveLength(1);

  replaceService(pushMessages, { hasPermission: async () => true, getToken: async () => 'token' });
  await AppInstallationUtil.appLaunched();
  expect(takeChanges()).toEqual(['latestLaunchAt', 'notificationsEnabledAt', 'pushToken']);
  await AppInstallationUtil.appLaunched();
  expect(takeChanges()).toEqual(['latestLaunchAt', 'pushToken']);

  replaceService(pushMessages, { hasPermission: async () => false });
  const record = getAppInstallationRecord();
  if (record) {
    AppInstallationDAO().setValue(record, 'locale', 'da-DK');
  }
  await AppInstallationUtil.appLaunched();
  expect(takeChanges()).toEqual(['latestLaunchAt', 'notificationsEnabledAt', 'locale']);
  expect(record).toMatchObject({ notificationsEnabledAt: null, pushToken: 'token', locale: 'en' });
});
