import { processState } from '../platform/processState';
import type { ControlFlowEvent } from './controlFlowNames';

export interface OdometerReadingModalParams {
  vehicleId?: string;
  /** Of a trip that a beacon began and that waits for the reading. */
  deviceStartData?: { deviceId?: string };
  /** Raised with all of these parameters when the modal closes. */
  onFinishedEvent?: ControlFlowEvent;
  /** The reading to edit. */
  odometerReadingId?: string;
}

const memory = processState(() => ({ params: {} as OdometerReadingModalParams }));

/** What the odometer modal is opened with. */
export const odometerReadingModalParams = {
  get: (): OdometerReadingModalParams => memory.params,
  /** A parameter without a value keeps the one that it had. */
  set({ vehicleId, deviceStartData, onFinishedEvent, odometerReadingId }: OdometerReadingModalParams): void {
    const { params } = memory;
    params.vehicleId = vehicleId ?? params.vehicleId;
    params.deviceStartData = deviceStartData ?? params.deviceStartData;
    params.onFinishedEvent = onFinishedEvent ?? params.onFinishedEvent;
    params.odometerReadingId = odometerReadingId ?? params.odometerReadingId;
  },
  clear(): void {
    memory.params = {};
  },
};
