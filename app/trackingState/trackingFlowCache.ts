import { now } from '../foundation/clock';
import { minutesSince, serializeDate } from '../foundation/dates';
import { isKeyValueStorageInitialized, keyValueStorage } from '../foundation/keyValueStorage';
import { logError } from '../foundation/log';
import { StorageKey } from '../foundation/storageKeys';
import type { TrackingFlowState } from './derivedState';
import type { StartTrackingData } from './startTrackingData';

/** What a state was entered for. A new process needs it to go on with the work of that state. */
export interface StateOccasion {
  startTrackingData?: StartTrackingData;
  /** A `STOP_TYPE`. */
  stopType?: number;
}

export interface EnteredState extends StateOccasion {
  state: TrackingFlowState;
  /** ISO 8601, UTC. */
  timestamp: string;
}

/** For more whole minutes than these no work takes: whoever did it is gone. */
const STALE_MINUTES: Partial<Record<TrackingFlowState, number>> = {
  INITIATING: 10,
  AWAITING_FIRST_LOCATION: 15,
  FINALIZING: 10,
};

/** Remembers when the current state was entered, also across restarts. */
export const trackingFlowCache = {
  read(): EnteredState | undefined {
    const text = keyValueStorage.get(StorageKey.TRACKING_FLOW_STATE);
    if (!text) {
      return undefined;
    }
    try {
      const entered: EnteredState | null = JSON.parse(text);
      return entered?.state && entered.timestamp ? entered : undefined;
    } catch (error) {
      logError(error, 'trackingFlowCache # read');
      return undefined;
    }
  },

  write(state: TrackingFlowState, occasion: StateOccasion = {}): void {
    const entered: EnteredState = { ...occasion, state, timestamp: serializeDate(now()) };
    keyValueStorage.set(StorageKey.TRACKING_FLOW_STATE, JSON.stringify(entered));
  },

  clear(): void {
    keyValueStorage.remove(StorageKey.TRACKING_FLOW_STATE);
  },

  /** Starts the time of a state that is not known to have been entered. */
  isStale(state: TrackingFlowState): boolean {
    const limit = STALE_MINUTES[state];
    // Before the storage is read, nothing is known, and nothing may be written over what it holds.
    if (limit === undefined || !isKeyValueStorageInitialized()) {
      return false;
    }
    const entered = trackingFlowCache.read();
    if (entered?.state !== state) {
      trackingFlowCache.write(state);
      return false;
    }
    return minutesSince(new Date(entered.timestamp)) > limit;
  },
};
