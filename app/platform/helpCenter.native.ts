import { NativeModules } from 'react-native';
import type { HelpCenterService } from './helpCenter.types';
import { defineService } from './service';

export const helpCenterService = defineService<HelpCenterService>(() => ({
  beacon: NativeModules.HelpCenterBeacon ?? undefined,
}));
