import { randomUUID } from 'node:crypto';
import type { SdkLocation } from '../../../app/platform/locationSdk.types';
import type { ModuleTable } from './modules';

type Success = (result?: unknown) => void;

/** What the SDK keeps on the phone, and goes on with when the process has ended. */
export class Recorder {
  state: Record<string, unknown> = { enabled: false, isMoving: false };
  locations: SdkLocation[] = [];
  /** Where the phone is. */
  place = { latitude: 57.69, longitude: 11.95, speed: 0 };

  locate(time: number): SdkLocation {
    const isMoving = this.place.speed > 0;
    return {
      uuid: randomUUID(),
      timestamp: new Date(time).toISOString(),
      coords: { accuracy: 5, heading: 0, altitude: 10, ...this.place },
      is_moving: isMoving,
      activity: { type: isMoving ? 'in_vehicle' : 'still', confidence: 100 },
      battery: { level: 0.8, is_charging: false },
    };
  }
}

/** Follows react-native-background-geolocation: RNBackgroundGeolocationModule.java, RNBackgroundGeolocation.m. */
export const locationSdk: ModuleTable = {
  RNBackgroundGeolocation: ({ engine, phone }) => {
    const { recorder } = phone;
    const succeed = (callback: Success, result?: unknown) => engine.schedule(() => callback(result));
    const change = (callback: Success, changes: object) => {
      Object.assign(recorder.state, changes);
      succeed(callback, { ...recorder.state });
    };
    return {
      ready: (_: object, callback: Success) => change(callback, {}),
      setConfig: (config: object, callback: Success) => change(callback, config),
      getState: (callback: Success) => change(callback, {}),
      start: (callback: Success) => change(callback, { enabled: true }),
      stop: (callback: Success) => change(callback, { enabled: false, isMoving: false }),
      changePace(isMoving: boolean, callback: Success) {
        recorder.state.isMoving = isMoving;
        succeed(callback);
      },
      getCurrentPosition: (_: object, callback: Success) => succeed(callback, recorder.locate(phone.clock.now())),
      getLocations: (callback: Success) => succeed(callback, recorder.locations),
      destroyLocations(callback: Success) {
        recorder.locations = [];
        succeed(callback);
      },
      isIgnoringBatteryOptimizations: (callback: Success) => succeed(callback, true),
      log: () => {},
      addListener: () => {},
      removeListeners: () => {},
    };
  },
};
