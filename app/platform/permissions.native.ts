import {
  check,
  checkLocationAccuracy,
  checkNotifications,
  openSettings,
  request,
  requestMultiple,
  requestNotifications,
} from 'react-native-permissions';
import type { Permissions } from './permissions.types';
import { defineService } from './service';

export const permissions = defineService<Permissions>(() => ({
  check,
  request: (permission) => request(permission),
  requestMultiple,
  checkNotifications,
  requestNotifications: (options) => requestNotifications(options),
  checkLocationAccuracy,
  openSettings: () => openSettings(),
}));
