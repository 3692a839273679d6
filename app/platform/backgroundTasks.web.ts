import type { BackgroundTasks } from './backgroundTasks.types';
import { defineService } from './service';
import { simulatedPhone } from './simulation/simulatedPhone';

export const backgroundTasks = defineService<BackgroundTasks>(() => simulatedPhone().tasks);
