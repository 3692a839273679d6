import type { BeaconMonitoring } from './beaconMonitoring.types';
import { defineService } from './service';
import { simulatedPhone } from './simulation/simulatedPhone';

export const beaconMonitoring = defineService<BeaconMonitoring>(() => simulatedPhone().beacons.monitoring);
