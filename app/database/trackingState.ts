import type { LiveResults, ObjectDatabase, ResultsListener } from './engine/types';
import { TRACKING_STATE_SCHEMA_NAME } from './schemas/schemaNames';
import type { TrackingStateRecord } from './schemas/trackingState';
import { stateRealm } from './stateDatabase';

export const TRACKING_STATE_ID = 'tracking_state_id';

const initialTrackingState: Readonly<TrackingStateRecord> = {
  id: TRACKING_STATE_ID,
  currentTripId: null,
  tripInitiated: false,
  fetchingFirstLocation: false,
  finalizingTrip: false,
  fetchFirstLocationRetries: 0,
  initiatedBy: null,
  startingDeviceId: null,
  startingVehicleId: null,
  startingTrigger: null,
  tripValidated: false,
  firstInactivity: null,
  beaconTripInactivityRestarts: 0,
  version: 0,
};

/** The result that listeners are on, kept as long as its database is open. */
const watched = new WeakMap<ObjectDatabase, LiveResults<TrackingStateRecord>>();

/** The trip that is being started, recorded or finalised, kept so that a new process goes on where the last one stopped. */
export const TrackingState = {
  get(): TrackingStateRecord {
    const stored = stateRealm().get<TrackingStateRecord>(TRACKING_STATE_SCHEMA_NAME, TRACKING_STATE_ID);
    return stored ?? create();
  },

  /** A field that is left out or undefined keeps its value; null clears. */
  set(fields: Partial<TrackingStateRecord>): void {
    TrackingState.get();
    store({ ...fields, id: TRACKING_STATE_ID });
  },

  clear(): void {
    TrackingState.set(initialTrackingState);
  },

  watch(listener: ResultsListener<TrackingStateRecord>): void {
    const realm = stateRealm();
    const results =
      watched.get(realm) ??
      realm.getAll<TrackingStateRecord>(TRACKING_STATE_SCHEMA_NAME).filtered('id == $0', TRACKING_STATE_ID);
    watched.set(realm, results);
    results.addListener(listener);
  },

  stopWatching(listener: ResultsListener<TrackingStateRecord>): void {
    watched.get(stateRealm())?.removeListener(listener);
  },
};

function create(): TrackingStateRecord {
  store(initialTrackingState);
  return { ...initialTrackingState };
}

function store(values: Partial<TrackingStateRecord>): void {
  const realm = stateRealm();
  realm.write(() => realm.upsert(TRACKING_STATE_SCHEMA_NAME, values));
}
