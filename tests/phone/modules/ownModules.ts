import type { App } from '../app';
import type { ModuleTable } from './modules';

/** What the native tracking module was told to look out for. The phone goes on with it when the process has ended. */
export interface TrackingSwitches {
  locations: boolean;
  drives: boolean;
  activities: boolean;
  speed: boolean;
}

/**
 * The app's own native modules, which whoever builds it brings along. They do what `app/platform/jvBridge.types.ts` and
 * `app/platform/nativeTracking.types.ts` ask of them.
 */
export const ownModules: ModuleTable = {
  JVBridge: (app) => (app.phone.os === 'android' ? createAndroidBridge(app) : createIosBridge()),
  NativeTrackingModuleBridge: ({ phone, tracking }) => ({
    async setLocationMonitoringStatus(isActive: boolean) {
      phone.switches.locations = isActive;
    },
    async updateTrackingPreferences(locations: boolean, drives: boolean, activities: boolean, speed: boolean) {
      Object.assign(phone.switches, { locations, drives, activities, speed });
    },
    tripStarted: async () => {},
    tripStopped: async () => {},
    setSubscribingToEvents: async (isSubscribing: boolean) => tracking.setSubscribing(isSubscribing),
  }),
  RNEventEmitter: () => ({ addListener: () => {}, removeListeners: () => {} }),
};

function createAndroidBridge(app: App) {
  const run = (explicit_event: string, values: object = {}) =>
    app.startTask('HeadlessTrackingTask', { explicit_event, ...values });
  return {
    startTripButton: (vehicle_id?: string) => run('start_button', { vehicle_id }),
    startTripMotion: (motion_start_data: string) => run('start_motion', { motion_start_data }),
    startTripShortcut: () => run('start_shortcut'),
    initiateMotionMonitoring: () => run('initiate_motion_monitoring'),
    userLogin: () => run('user_login'),
    getActivityState: async () => 'STILL',
    getMonitoringInitiated: async () => true,
    requestDisableBatteryOptimization: async () => true,
    requestEnableBluetooth: async () => true,
    navigateToBatterySaverSettings: async () => true,
  };
}

const createIosBridge = () => ({
  getBackgroundRefreshStatus: async () => 'available',
  updateRealmFolderPermissions: () => {},
});
