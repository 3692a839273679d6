import { EventEmitter } from '../foundation/eventEmitter';

type Listener = () => void;

/** Tells the motion tracking screen of the setup whether the app has switched auto tracking on. */
class AutoTrackingSetupEventEmitter extends EventEmitter<{ motionFlowFail: undefined; motionFlowSuccess: undefined }> {
  addMotionAutoTrackingSetupSuccessListener = (listener: Listener) => this.addListener('motionFlowSuccess', listener);
  removeMotionAutoTrackingSetupSuccessListener = (listener: Listener) =>
    this.removeListener('motionFlowSuccess', listener);
  onMotionAutoTrackingSuccess = () => this.notifyListeners('motionFlowSuccess');

  addMotionAutoTrackingSetupFailureListener = (listener: Listener) => this.addListener('motionFlowFail', listener);
  removeMotionAutoTrackingSetupFailureListener = (listener: Listener) =>
    this.removeListener('motionFlowFail', listener);
  onMotionAutoTrackingFailure = () => this.notifyListeners('motionFlowFail');
}

export const AutoTrackingSetupEvents = new AutoTrackingSetupEventEmitter(['motionFlowFail', 'motionFlowSuccess']);
