import { enableNetworkProviderAsync } from 'expo-location';
import {
  getBrand,
  getMaxMemory,
  getModel,
  getPowerState,
  getSystemVersion,
  getTotalMemory,
  getUniqueId,
  getUsedMemory,
  hasNotch,
  isDisplayZoomed,
  isLocationEnabled,
} from 'react-native-device-info';
import type { DeviceInfo } from './deviceInfo.types';
import { defineService } from './service';

export const deviceInfo = defineService<DeviceInfo>(() => ({
  getBrand,
  getModel,
  getSystemVersion,
  hasNotch,
  isDisplayZoomed,
  getUniqueId,
  getPowerState,
  getMaxMemory,
  getTotalMemory,
  getUsedMemory,
  isLocationEnabled,
  async requestLocationEnabled() {
    await enableNetworkProviderAsync();
    return true;
  },
}));
