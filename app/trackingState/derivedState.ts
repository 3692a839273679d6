import type { TrackingStateRecord } from '../database/schemas/trackingState';

/** Where the trip that is being recorded stands. */
export type TrackingFlowState = 'IDLE' | 'INITIATING' | 'AWAITING_FIRST_LOCATION' | 'TRACKING' | 'FINALIZING';

/**
 * The state follows from what is stored, so that a killed process resumes where it stopped. Nothing for a trip that
 * nobody asked to record.
 */
export function deriveTrackingFlowState(state: TrackingStateRecord): TrackingFlowState | undefined {
  if (!state.tripInitiated) {
    return state.currentTripId ? undefined : 'IDLE';
  }
  if (state.currentTripId) {
    return state.finalizingTrip ? 'FINALIZING' : 'TRACKING';
  }
  return state.fetchingFirstLocation ? 'AWAITING_FIRST_LOCATION' : 'INITIATING';
}
