import BackgroundFetch from 'react-native-background-fetch';
import type { PeriodicTask } from './periodicTask.types';
import { defineService } from './service';

export const periodicTask = defineService<PeriodicTask>(() => ({
  async configure(minimumFetchInterval, onEvent, onTimeout) {
    await BackgroundFetch.configure({ minimumFetchInterval }, onEvent, onTimeout);
  },
  async start() {
    await BackgroundFetch.start();
  },
  async stop() {
    await BackgroundFetch.stop();
  },
  finish: (taskId) => BackgroundFetch.finish(taskId),
}));
