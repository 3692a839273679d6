import { buffers, type EventChannel, eventChannel } from 'redux-saga';
import { call, type SagaGenerator, select, take } from 'typed-redux-saga';
import { LocalEventDAO } from '../database/localEvents';
import { isRealmInitialized } from '../database/userDatabase';
import { attemptToSendDiagnosticsLog } from '../foundation/diagnostics';
import { logError, logRecoverableException } from '../foundation/log';
import { appState } from '../platform/appState';
import type { AppStateText } from '../platform/appState.types';
import { network } from '../platform/network';
import { controlFlowEvent } from '../store/controlActions';
import { ControlFlowEvents } from '../store/controlFlowNames';
import type { StoreState } from '../store/rootReducer';
import { connectionChange } from '../store/slices/networkSlice';
import { SyncModule } from '../sync/syncModule';
import { hardDeleteZeroDistanceDeletedIBeaconTrips } from '../tracking/beaconTripPurge';
import { TrackingFlow } from '../tracking/trackingFlow';
import { TrackingModule } from '../tracking/trackingModule';
import { put } from './put';

/** Of the changes that come while one is worked on, only the latest still says anything. */
export const createAppStateChannel = (): EventChannel<AppStateText> =>
  eventChannel((emit) => appState().addListener(emit), buffers.sliding(1));

export function* appStateListenerSaga(): SagaGenerator<void> {
  const channel = yield* call(createAppStateChannel);
  try {
    while (true) {
      const state = yield* take(channel);
      try {
        if (state === 'background') {
          yield* call(cleanUp);
        } else if (state === 'active') {
          yield* resume();
        }
      } catch (error) {
        logRecoverableException(error, 'appStateListenerSaga');
      }
    }
  } finally {
    channel.close();
  }
}

/** Nobody waits for the screens now. */
async function cleanUp(): Promise<void> {
  for (const work of [
    () => LocalEventDAO().deleteStaleEventsThrottled(),
    hardDeleteZeroDistanceDeletedIBeaconTrips,
    attemptToSendDiagnosticsLog,
  ]) {
    try {
      await work();
    } catch (error) {
      logError(error, 'appStateListenerSaga # cleanUp');
    }
  }
}

function* resume(): SagaGenerator<void> {
  if (isRealmInitialized()) {
    TrackingModule.appEnteredForeground();
    if (yield* select(({ control }: StoreState) => control.initUserAndPermissionsDone)) {
      yield* put(controlFlowEvent(ControlFlowEvents.APP_STATE_CHANGED_TO_ACTIVE));
    }
    if (!TrackingFlow.isInitiatingOrTracking()) {
      yield* call([SyncModule, SyncModule.synchronizeIfAnyChanges]);
    }
  }
  const isConnected = yield* call(network().isReachable);
  if (isConnected !== undefined) {
    yield* put(connectionChange(isConnected));
  }
}
