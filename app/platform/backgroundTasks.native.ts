import { AppRegistry } from 'react-native';
import type { BackgroundTasks } from './backgroundTasks.types';
import { defineService } from './service';

export const backgroundTasks = defineService<BackgroundTasks>(() => ({
  register: (name, handler) => AppRegistry.registerHeadlessTask(name, () => handler),
}));
