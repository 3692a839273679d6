import type { PermissionStatus, Permissions } from './permissions.types';
import { defineService } from './service';

/** A browser asks for the position and for notifications. The rest of a phone is simulated and needs no permission. */
export const permissions = defineService<Pick<Permissions, 'check' | 'checkNotifications' | 'checkLocationAccuracy'>>(
  () => ({
    check: async (permission) => (permission.includes('LOCATION') ? getStatus('geolocation') : 'granted'),
    checkNotifications: async () => ({ status: await getStatus('notifications') }),
    checkLocationAccuracy: async () => 'full',
  }),
);

async function getStatus(name: PermissionName): Promise<PermissionStatus> {
  if (!navigator.permissions) {
    return 'denied';
  }
  const { state } = await navigator.permissions.query({ name });
  return ({ granted: 'granted', prompt: 'denied', denied: 'blocked' } as const)[state];
}
