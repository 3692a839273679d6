import { logError } from '../../foundation/log';
import type { NotificationContent } from '../../platform/notifications.types';
import { takeInitialUrl } from '../initialUrl';
import { getLaunchLocalNotification } from '../notificationTaps';
import { getPendingDeeplink } from '../pendingDeeplink';
import { getLaunchRemoteNotification } from '../pushMessages';
import { UrlHelper } from '../urlHelper';

/** By what a person opened the app. */
export interface LaunchData {
  launchLocalNotification?: NotificationContent;
  launchRemoteNotificationDeeplink?: string;
  launchDeeplink?: string;
}

export async function getLaunchData(): Promise<LaunchData | undefined> {
  const launchLocalNotification = await attempt(getLaunchLocalNotification);
  const remote = await attempt(getLaunchRemoteNotification);
  const launchRemoteNotificationDeeplink = [remote, getPendingDeeplink()].find(isSupported);
  const launchDeeplink = [await attempt(takeInitialUrl)].find(isSupported);
  return launchLocalNotification || launchRemoteNotificationDeeplink || launchDeeplink
    ? { launchLocalNotification, launchRemoteNotificationDeeplink, launchDeeplink }
    : undefined;
}

/** The app starts without what the phone cannot tell. */
async function attempt<Result>(ask: () => Promise<Result>): Promise<Result | undefined> {
  try {
    return await ask();
  } catch (error) {
    logError(error, 'controlFlow # getLaunchData');
    return undefined;
  }
}

const isSupported = (url?: string): boolean => url !== undefined && UrlHelper.isSupportedUrl(url);
