import { NativeEventEmitter, NativeModules } from 'react-native';
import type { NativeTracking } from './nativeTracking.types';
import { defineService } from './service';

type Commands = Omit<NativeTracking, 'addListener'>;

export const nativeTracking = defineService<NativeTracking>(() => {
  const bridge: Commands = NativeModules.NativeTrackingModuleBridge;
  let emitter: NativeEventEmitter | undefined;
  return {
    setLocationMonitoringStatus: (isActive) => bridge.setLocationMonitoringStatus(isActive),
    updateTrackingPreferences: (...switches) => bridge.updateTrackingPreferences(...switches),
    tripStarted: () => bridge.tripStarted(),
    tripStopped: () => bridge.tripStopped(),
    watchesInBackground: () => true,
    setDriveCondition: () => {},
    setSubscribingToEvents: (isSubscribing) => bridge.setSubscribingToEvents(isSubscribing),
    addListener(name, listener) {
      emitter ??= new NativeEventEmitter(NativeModules.RNEventEmitter);
      const subscription = emitter.addListener(name, (event) => listener(event ?? {}));
      return () => subscription.remove();
    },
  };
});
