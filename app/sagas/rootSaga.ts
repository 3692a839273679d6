import { all, fork, type SagaGenerator } from 'typed-redux-saga';
import { updateCurrentMonthVehicleAndGetOdometerReadings } from './tripPeriod';

type Watcher = () => SagaGenerator<unknown>;

/** Each of them lives as long as the store. */
const getWatchers = (): Watcher[] => [updateCurrentMonthVehicleAndGetOdometerReadings];

export function* rootSaga(): SagaGenerator<void> {
  yield* all(getWatchers().map((watcher) => fork(watcher)));
}
