import type { TrackingStateRecord } from '../database/schemas/trackingState';
import { TrackingState } from '../database/trackingState';

/** Where the trip that is being recorded stands. */
export type TrackingFlowState = 'IDLE' | 'INITIATING' | 'AWAITING_FIRST_LOCATION' | 'TRACKING' | 'FINALIZING';

/** The state follows from what is stored, so that a killed process resumes where it stopped. */
export function deriveTrackingFlowState(state: TrackingStateRecord): TrackingFlowState {
  if (!state.tripInitiated) {
    return 'IDLE';
  }
  if (state.currentTripId) {
    return state.finalizingTrip ? 'FINALIZING' : 'TRACKING';
  }
  return state.fetchingFirstLocation ? 'AWAITING_FIRST_LOCATION' : 'INITIATING';
}

export function getTrackingFlowState(): TrackingFlowState {
  return deriveTrackingFlowState(TrackingState.get());
}

/** Whether a trip is being started or recorded. */
export function isInitiatingOrTracking(): boolean {
  return ['INITIATING', 'AWAITING_FIRST_LOCATION', 'TRACKING'].includes(getTrackingFlowState());
}
