/** A place that the phone recorded. */
export interface SdkLocation {
  uuid: string;
  /** ISO 8601, UTC. */
  timestamp: string;
  coords: {
    latitude: number;
    longitude: number;
    /** In metres. */
    accuracy: number;
    /** In metres per second; negative or missing when unknown. */
    speed?: number;
    heading?: number;
    /** In metres. */
    altitude?: number;
  };
  is_moving: boolean;
  activity: { type: string; confidence: number };
  /** `level` is 0 to 1. */
  battery: { level: number; is_charging: boolean };
  event?: string;
  /** Nobody saw when the car came there: its time follows from the way. */
  isReckoned?: boolean;
  /** One of several taken for a better final one. */
  sample?: boolean;
}

export interface SdkNotification {
  title: string;
  text: string;
  color: string;
  smallIcon: string;
  channelName: string;
  /** Low. */
  priority: -1;
}

export const LOG_LEVEL_OFF = 0;
export const LOG_LEVEL_VERBOSE = 5;

export interface LocationSdkConfig {
  /** Best for navigation, or high. */
  desiredAccuracy: -2 | -1;
  /** In metres. */
  distanceFilter: number;
  /** Else the filter grows with the speed, on a motorway to several times its size. */
  disableElasticity: boolean;
  notification: SdkNotification;
  debug: boolean;
  /** Whether what the call leaves out goes back to its default. */
  reset: boolean;
  showsBackgroundLocationIndicator: boolean;
  /** In milliseconds. */
  locationUpdateInterval: number;
  /** In minutes, like `stopTimeout`. */
  stopDetectionDelay: number;
  stopTimeout: number;
  foregroundService: boolean;
  enableHeadless: boolean;
  stopOnTerminate: boolean;
  stopOnStationary: boolean;
  disableStopDetection: boolean;
  startOnBoot: boolean;
  /** In metres. */
  stationaryRadius: number;
  /** A drive. */
  activityType: 2;
  preventSuspend: boolean;
  /** In seconds. */
  heartbeatInterval: number;
  /** Each recorded location is uploaded to `url` with `params` and `headers` while `autoSync` is on. */
  autoSync: boolean;
  url: string;
  params: object;
  headers: Record<string, string>;
  locationAuthorizationRequest: 'Any';
  disableLocationAuthorizationAlert: boolean;
  locationAuthorizationAlert: {
    titleWhenNotEnabled: string;
    titleWhenOff: string;
    instructions: string;
    cancelButton: string;
    settingsButton: string;
  };
  backgroundPermissionRationale: { title: string; message: string; positiveAction: string; negativeAction: string };
  logMaxDays: number;
  logLevel: typeof LOG_LEVEL_OFF | typeof LOG_LEVEL_VERBOSE;
}

export interface LocationSdkState
  extends Partial<Pick<LocationSdkConfig, 'preventSuspend' | 'showsBackgroundLocationIndicator' | 'params'>> {
  /** Whether it records. */
  enabled: boolean;
  isMoving?: boolean;
}

export interface CurrentPositionOptions {
  samples?: number;
  /** In seconds. */
  timeout?: number;
  /** In metres. */
  desiredAccuracy?: number;
  /** In milliseconds. */
  maximumAge?: number;
  /** Whether the SDK keeps it like those that it recorded by itself; by default it does. */
  persist?: boolean;
}

export interface SdkGeofence {
  identifier: string;
  latitude: number;
  longitude: number;
  /** In metres. */
  radius: number;
  notifyOnEntry: boolean;
  notifyOnExit: boolean;
  extras?: Record<string, string>;
}

/** The SDK's own log, to which the app adds its lines. */
export interface LocationSdkLogger {
  error(line: string): void;
  warn(line: string): void;
  debug(line: string): void;
  info(line: string): void;
  notice(line: string): void;
  /** The whole log, oldest line first. */
  getLog(): Promise<string>;
  /** Opens the phone's mail program with the log attached. */
  emailLog(address: string): Promise<unknown>;
  destroyLog(): Promise<unknown>;
}

/**
 * Records where the phone is, also in the background. It has no listeners: what it records reaches the app through the
 * native tracking module. Calls take effect in the order in which they are made.
 */
export interface LocationSdk {
  setConfig(config: Partial<LocationSdkConfig>): Promise<LocationSdkState>;
  getState(): Promise<LocationSdkState>;
  start(): Promise<LocationSdkState>;
  stop(): Promise<LocationSdkState>;
  changePace(isMoving: boolean): Promise<void>;
  /** Calls exactly one of the two, once. */
  getCurrentPosition(
    options: CurrentPositionOptions,
    onSuccess: (location: SdkLocation) => void,
    onFailure: (error: unknown) => void,
  ): void;
  /** Everything recorded since the last `destroyLocations`, also what the app was never told of. */
  getLocations(): Promise<SdkLocation[]>;
  destroyLocations(): Promise<void>;
  addGeofence(geofence: SdkGeofence): Promise<void>;
  /** Whether Android lets the app work in the background without sparing the battery. */
  isIgnoringBatteryOptimizations(): Promise<boolean>;
  showBatteryOptimizationSettings(): Promise<void>;
  readonly logger: LocationSdkLogger;
}
