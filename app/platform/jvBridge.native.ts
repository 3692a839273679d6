import { NativeModules } from 'react-native';
import type { JVBridgeState } from './jvBridge.types';
import { defineService } from './service';

export const jvBridge = defineService<JVBridgeState>(() => NativeModules.JVBridge);
