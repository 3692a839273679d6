import { isAndroid, isIos } from '../foundation/platformFacts';
import { jvBridge } from '../platform/jvBridge';
import type { BackgroundRefreshStatus } from '../platform/jvBridge.types';

// Each call exists on one platform only; on the other it answers nothing, so callers need not ask.

export async function getActivityState(): Promise<string | undefined> {
  return isAndroid() ? jvBridge().getActivityState() : undefined;
}

export async function getMonitoringInitiated(): Promise<boolean | undefined> {
  return isAndroid() ? jvBridge().getMonitoringInitiated() : undefined;
}

export async function getBackgroundRefreshStatus(): Promise<BackgroundRefreshStatus | undefined> {
  return isIos() ? jvBridge().getBackgroundRefreshStatus() : undefined;
}

export function updateRealmFolderPermissions(path: string): void {
  if (isIos()) {
    jvBridge().updateRealmFolderPermissions(path);
  }
}
