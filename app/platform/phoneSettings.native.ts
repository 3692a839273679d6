import type { PhoneSettings } from './jvBridge.types';

export const phoneSettings: PhoneSettings = {
  requestDisableBatteryOptimization: async () => false,
  requestEnableBluetooth: async () => false,
  navigateToBatterySaverSettings: async () => false,
  getBackgroundRefreshStatus: async () => 'unknown',
  updateRealmFolderPermissions: () => {},
};
