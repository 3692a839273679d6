import { all, fork, type SagaGenerator } from 'typed-redux-saga';
import { connectBeaconWatcher } from '../sensing/beaconDiscovery';
import { setBluetoothTimeout } from '../sensing/bluetoothSaga';
import {
  doAuthenticateWithToken,
  doAutoLogin,
  doFederatedSignIn,
  doFederatedSignup,
  doLogin,
  doLogout,
  doResetPassword,
  doSignup,
} from './authentication';
import { doInitialSync, doSync } from './sync';
import { updateCurrentMonthVehicleAndGetOdometerReadings } from './tripPeriod';

type Watcher = () => SagaGenerator<unknown>;

/** Each of them lives as long as the store. */
const getWatchers = (): Watcher[] => [
  doSync,
  doInitialSync,
  doResetPassword,
  doLogout,
  doLogin,
  doAutoLogin,
  doSignup,
  doFederatedSignup,
  doFederatedSignIn,
  doAuthenticateWithToken,
  updateCurrentMonthVehicleAndGetOdometerReadings,
  setBluetoothTimeout,
  connectBeaconWatcher,
];

export function* rootSaga(): SagaGenerator<void> {
  yield* all(getWatchers().map((watcher) => fork(watcher)));
}
