import type { ControlFlowAction, ControlFlowEvent } from '../store/controlFlowNames';
import type { DeviceStartData } from '../trackingState/startTrackingData';
import type { Entry } from './flows';

/** What the store knew when an event was raised. */
export interface FlowState {
  /** The latest event and the latest action that were recorded, and the action before that. */
  currentEvent?: ControlFlowEvent;
  currentAction?: ControlFlowAction;
  previousAction?: ControlFlowAction;
  initUserAndPermissionsDone: boolean;
  entry: Entry;
}

/** Whatever events carry. */
export interface EventData {
  permissionStatus?: string;
  vehicleId?: string;
  deviceStartData?: DeviceStartData;
  federatedAuthResult?: { federationType?: string };
}

export interface FlowQuestion extends FlowState {
  /** The action from which a running flow goes on. */
  relevantAction?: ControlFlowAction;
  data?: EventData;
}
