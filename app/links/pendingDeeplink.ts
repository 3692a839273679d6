import { StringValueStorage } from '../database/singleValueStorage';
import { AppStateName, currentAppState } from '../foundation/appState';
import { warn } from '../foundation/log';
import { StorageKey } from '../foundation/storageKeys';
import { UrlHelper } from '../navigation/urlHelper';
import { getPendingNotificationDeepLink } from '../notifications/pendingNotifications';
import { controlFlowEvent } from '../store/controlActions';
import { ControlFlowEvents } from '../store/controlFlowNames';
import { StoreEvents } from '../store/storeEvents';
import { navigateToDeeplink } from './deeplinkPaths';
import { isSubmitLinkTokenPath } from './oneTimeLink';

// Stores each link until the control flow finds that the app is ready to follow it.

const storage = () => new StringValueStorage(StorageKey.DEEP_LINK_PENDING);

export function setPendingDeeplink(url: string): void {
  if (isSubmitLinkTokenPath(UrlHelper.getPath(url))) {
    // This link contains credentials, which must not be stored.
    return;
  }
  if (!UrlHelper.isSupportedUrl(url)) {
    warn('Unsupported deeplink host:');
    return;
  }
  storage().set(url);
  if (currentAppState() === AppStateName.ACTIVE) {
    StoreEvents.onDispatchAction(controlFlowEvent(ControlFlowEvents.DEEPLINK_CLICKED));
  }
}

export const getPendingDeeplink = (): string | undefined => storage().get();
export const clearPendingDeeplink = (): void => storage().remove();

/**
 * Follows the link of a pressed notification if there is one, and otherwise the stored link. The caller clears the link
 * of the notification.
 */
export function navigateToPendingDeeplink(): void {
  const link = getPendingNotificationDeepLink()?.url ?? getPendingDeeplink();
  clearPendingDeeplink();
  if (link) {
    navigateToDeeplink(link);
  }
}
