import type { VehicleRecord } from '../database/schemas/vehicle';
import { processState } from '../platform/processState';

interface StateProvider {
  getCurrentVehicle(): VehicleRecord | undefined;
}

const memory = processState(() => ({ provider: undefined as StateProvider | undefined }));

/** The vehicle that the screens show, for code outside them. The app's shell provides it while it is mounted. */
export const StateHolder = {
  setProvider(provider: StateProvider): void {
    memory.provider = provider;
  },
  clearProvider(): void {
    memory.provider = undefined;
  },
  getCurrentVehicle(): VehicleRecord | undefined {
    return memory.provider?.getCurrentVehicle();
  },
};
