import { deviceInfo } from '../platform/deviceInfo';
import type { PowerState } from '../platform/deviceInfo.types';
import { runtime } from '../platform/runtime';
import { log } from './log';
import { isAndroid } from './platformFacts';

/** Phones with a notch of which the system says that they have none. */
const NOTCH_MODELS = [{ model: 'Pixel 5', brand: 'google' }];

export const getDeviceBrand = (): string => deviceInfo().getBrand();
export const getDeviceModel = (): string => deviceInfo().getModel();
export const getDeviceSystemVersion = (): string => deviceInfo().getSystemVersion();

export const getUniqueId = (): Promise<string> => deviceInfo().getUniqueId();
/** Names this phone to experiments and attribution. */
export const getVisitorId = getUniqueId;

export const getPowerState = (): Promise<PowerState> => deviceInfo().getPowerState();

export async function getLowPowerMode(): Promise<'true' | 'false' | 'unknown'> {
  const { lowPowerMode } = await getPowerState();
  return lowPowerMode === undefined || lowPowerMode === null ? 'unknown' : lowPowerMode ? 'true' : 'false';
}

export const getDeviceMaxMemory = (): Promise<number> => deviceInfo().getMaxMemory();
export const getDeviceTotalMemory = (): Promise<number> => deviceInfo().getTotalMemory();
export const getDeviceUsedMemory = (): Promise<number> => deviceInfo().getUsedMemory();

export const isDeviceDarkMode = (): boolean => runtime().getAppearance() === 'dark';
export const isDisplayZoomEnabled = (): boolean => deviceInfo().isDisplayZoomed();
export const getDeviceSettings = () => ({ darkMode: isDeviceDarkMode(), displayZoom: isDisplayZoomEnabled() });

export function deviceHasNotch(model?: string, brand?: string): boolean {
  return deviceInfo().hasNotch() || NOTCH_MODELS.some((known) => known.model === model && known.brand === brand);
}

/** Nothing on iOS, where nobody needs to ask. */
export async function isDeviceLocationEnabled(): Promise<boolean | undefined> {
  return isAndroid() ? deviceInfo().isLocationEnabled() : undefined;
}

/** Shows the system's question; callers then learn the new state from `isDeviceLocationEnabled`. */
export async function requestDeviceLocationEnabled(): Promise<boolean | undefined> {
  try {
    return await deviceInfo().requestLocationEnabled();
  } catch (error) {
    if (error instanceof Error) {
      log('mobileDevice # requestDeviceLocationEnabled', error.message, error);
    }
    return undefined;
  }
}
