import type { JVBridge } from './jvBridge.types';
import { defineService } from './service';
import { simulatedPhone } from './simulation/simulatedPhone';

export const jvBridge = defineService<JVBridge>(() => simulatedPhone().jvBridge);
