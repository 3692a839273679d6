import type { TrackingFlowState } from './derivedState';
import { TrackingFlow } from './trackingFlow';

export const getTrackingFlowState = (): TrackingFlowState => TrackingFlow.getCurrentState();

/** Whether a trip is being started or recorded. */
export const isInitiatingOrTracking = (): boolean => TrackingFlow.isInitiatingOrTracking();
