import { NativeModules } from 'react-native';
import type { JVBridge } from './jvBridge.types';
import { defineService } from './service';

export const jvBridge = defineService<JVBridge>(() => NativeModules.JVBridge);
