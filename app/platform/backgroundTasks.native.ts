import { AppRegistry } from 'react-native';
import type { BackgroundTasks } from './backgroundTasks.types';
import { phoneTracking } from './phoneTracking';
import { defineService } from './service';

export const backgroundTasks = defineService<BackgroundTasks>(() => ({
  register(name, handler) {
    phoneTracking().tasks.register(name, handler);
    // The module that detects beacons needs a system task with the same handler.
    AppRegistry.registerHeadlessTask(name, () => handler);
  },
}));
