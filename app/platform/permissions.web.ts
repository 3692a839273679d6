import type { Permission, PermissionStatus, Permissions } from './permissions.types';
import { defineService } from './service';

/** A browser asks for the position and for notifications. The rest of a phone is simulated and needs no permission. */
export const permissions = defineService<Permissions>(() => {
  const check = async (permission: Permission): Promise<PermissionStatus> =>
    isLocation(permission) ? getStatus('geolocation') : 'granted';

  async function request(permission: Permission): Promise<PermissionStatus> {
    if (isLocation(permission) && (await check(permission)) !== 'granted') {
      await askForPosition();
    }
    return check(permission);
  }

  return {
    check,
    request,
    async requestMultiple<Asked extends Permission>(asked: Asked[]) {
      const statuses = {} as Record<Asked, PermissionStatus>;
      for (const permission of asked) {
        statuses[permission] = await request(permission);
      }
      return statuses;
    },
    checkNotifications: async () => ({ status: await getStatus('notifications') }),
    async requestNotifications() {
      if ('Notification' in globalThis) {
        await Notification.requestPermission();
      }
      return { status: await getStatus('notifications') };
    },
    checkLocationAccuracy: async () => 'full',
    // A page cannot open the browser's settings.
    openSettings: async () => {},
  };
});

const isLocation = (permission: Permission): boolean => permission.includes('LOCATION');

/** The browser has no other way to ask. */
function askForPosition(): Promise<void> {
  return new Promise((resolve) => {
    navigator.geolocation.getCurrentPosition(
      () => resolve(),
      () => resolve(),
    );
  });
}

async function getStatus(name: PermissionName): Promise<PermissionStatus> {
  if (!navigator.permissions) {
    return 'denied';
  }
  const { state } = await navigator.permissions.query({ name });
  return ({ granted: 'granted', prompt: 'denied', denied: 'blocked' } as const)[state];
}
