import { type SagaGenerator, select, takeLatest } from 'typed-redux-saga';
import { isBeaconTrackingEnabled } from '../domain/autoTracking/trackingSettings';
import { clearBackgroundTimeout, setBackgroundTimeout } from '../foundation/backgroundTimeouts';
import { notify } from '../foundation/logUtil';
import { processState } from '../platform/processState';
import { notifyUserAboutBluetoothOff } from '../sensing/bluetoothListener';
import type { ActionOf } from '../store/actions';
import { ActionTypes } from '../store/actionTypes';
import { setBluetoothState } from '../store/controlActions';
import { put } from '../store/put';
import type { StoreState } from '../store/rootReducer';
import { bluetoothStateChanged } from './currentTripOperations';

/** The user isn't notified if Bluetooth is back on within this time. */
const NOTICE_DELAY_MILLIS = 10_000;

const memory = processState(() => ({ noticeTimer: undefined as number | undefined }));

export function* setBluetoothTimeout(): SagaGenerator<void> {
  yield* takeLatest(ActionTypes.SET_BLUETOOTH_STATE, handleBluetoothState);
}

function* handleBluetoothState({
  payload: { bluetoothState: isOn },
}: ActionOf<'SET_BLUETOOTH_STATE'>): SagaGenerator<void> {
  try {
    const { auth, control }: StoreState = yield* select();
    if (control.bluetoothState !== isOn && (auth.userDataSynced || isBeaconTrackingEnabled())) {
      if (isOn) {
        clearBackgroundTimeout(memory.noticeTimer ?? 0);
      } else if (control.bluetoothState && isBeaconTrackingEnabled()) {
        memory.noticeTimer = setBackgroundTimeout(notifyUserAboutBluetoothOff, NOTICE_DELAY_MILLIS);
      }
    }
    yield* put(setBluetoothState(isOn));
    bluetoothStateChanged(isOn);
  } catch (error) {
    notify(error);
  }
}
