import type { BeaconScanning } from './beaconScanning.types';
import { defineService } from './service';
import { simulatedPhone } from './simulation/simulatedPhone';

export const beaconScanning = defineService<BeaconScanning>(() => simulatedPhone().beacons.scanning);
