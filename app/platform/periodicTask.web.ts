import type { PeriodicTask } from './periodicTask.types';
import { defineService } from './service';
import { simulatedPhone } from './simulation/simulatedPhone';

export const periodicTask = defineService<PeriodicTask>(() => simulatedPhone().periodicTask);
