import type { UserRecord } from '../database/schemas/user';
import { logError } from '../foundation/log';
import { helpCenterBeacon } from '../platform/helpCenter';

type Asker = Pick<UserRecord, 'id' | 'email' | 'name'>;

/** The help desk, which people ask from inside the app. */
export const helpCenter = {
  /** Without a person the help desk stays anonymous. */
  setUser(user: Asker | undefined, beaconId: string): void {
    try {
      helpCenterBeacon().init(beaconId);
      if (user?.email && user.name) {
        helpCenterBeacon().identify(user.email, user.name);
        helpCenterBeacon().addAttribute('userId', user.id);
      }
    } catch (error) {
      logError(error, 'helpCenter#setUser');
    }
  },
  open: (signature: string): void => helpCenterBeacon().open(signature),
  openArticle: (articleId: string, signature: string): void => helpCenterBeacon().openArticle(articleId, signature),
  navigate(route: string): void {
    if (route) {
      helpCenterBeacon().navigate(route);
    }
  },
  logout: (): void => helpCenterBeacon().logout(),
};
