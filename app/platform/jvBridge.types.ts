/** What the app asks of the phone beside its location. Calls of the other platform's half must not be made. */
export interface JVBridge extends StartRequests, PhoneSettings {}

/**
 * Only on Android. All but the last two return at once. Their work comes back later, also in the foreground, as an event
 * of the background task "HeadlessTrackingTask", so that it can go on while no screen is shown.
 */
export interface StartRequests {
  startTripButton(vehicleId?: string): void;
  /** JSON text. */
  startTripDevice(deviceStartData: string): void;
  /** JSON text. */
  startTripMotion(motionStartData: string): void;
  startTripShortcut(): void;
  initiateMotionMonitoring(unused?: string): void;
  userLogin(): void;
  enterRegionFromStateForRegionResponse(major: number, minor: number, uniqueId?: string): void;
  exitRegionFromStateForRegionResponse(major: number, minor: number, uniqueId?: string): void;

  getActivityState(): Promise<string | undefined>;
  getMonitoringInitiated(): Promise<boolean | undefined>;
}

export type BackgroundRefreshStatus = 'available' | 'disabled' | 'unavailable' | 'unknown';

/** The first three only on Android, the others only on iOS. */
export interface PhoneSettings {
  /** False when the system's question cannot be shown; then a settings page serves. */
  requestDisableBatteryOptimization(): Promise<boolean>;
  requestEnableBluetooth(): Promise<boolean>;
  navigateToBatterySaverSettings(): Promise<boolean>;

  getBackgroundRefreshStatus(): Promise<BackgroundRefreshStatus>;
  /** Lets the database at `path` be written while the phone is locked. */
  updateRealmFolderPermissions(path: string): void;
}
