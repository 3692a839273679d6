import { AppRegistry } from 'react-native';
import type { BackgroundTasks } from './backgroundTasks.types';
import { phoneTracking } from './phoneTracking';
import { defineService } from './service';

export const backgroundTasks = defineService<BackgroundTasks>(() => ({
  register(name, handler) {
    phoneTracking().tasks.register(name, handler);
    // What notices beacons starts tasks of the system.
    AppRegistry.registerHeadlessTask(name, () => handler);
  },
}));
