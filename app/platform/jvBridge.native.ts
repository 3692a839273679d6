import type { JVBridge } from './jvBridge.types';
import { phoneSettings } from './phoneSettings';
import { phoneTracking } from './phoneTracking';
import { defineService } from './service';

export const jvBridge = defineService<JVBridge>(() => ({ ...phoneTracking().startRequests, ...phoneSettings }));
