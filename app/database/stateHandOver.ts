import { now } from '../foundation/clock';
import { type AppInstallationRecord, AutoTrackingState } from './schemas/appInstallation';

/**
 * Settings that older versions kept in the state database. Its migration leaves them here, in memory, for the records of
 * the user's database that are created later in the same process.
 */
let motionTrackingActive = false;
let beaconTrackingActive = false;
let autoTrackingState: AutoTrackingState | undefined;
let autoTrackingPausedUntil: Date | undefined;

export function setStateRealmToTrackingSettingMigrationMotionState(value: unknown): void {
  if (typeof value === 'boolean') {
    motionTrackingActive = value;
  }
}

export function setStateRealmToTrackingSettingMigrationBeaconState(value: unknown): void {
  if (typeof value === 'boolean') {
    beaconTrackingActive = value;
  }
}

export function getStateRealmToTrackingSettingMigrationMotionState(): boolean {
  return motionTrackingActive;
}

export function getStateRealmToTrackingSettingMigrationBeaconState(): boolean {
  return beaconTrackingActive;
}

export function setStateRealmToAppInstallationMigrationAutoTrackingState(enabled: boolean, pausedUntil?: Date): void {
  if (!enabled) {
    autoTrackingState = AutoTrackingState.OFF;
  } else if (pausedUntil) {
    autoTrackingState = AutoTrackingState.PAUSED;
    autoTrackingPausedUntil = pausedUntil;
  } else {
    autoTrackingState = AutoTrackingState.ON;
  }
}

/** What a new installation record takes over; empty unless a migration carried something. */
export function getStateRealmToAppInstallationAutoTrackingMigrationData(): Partial<AppInstallationRecord> {
  return {
    ...(autoTrackingState && { autoTrackingState }),
    ...(autoTrackingPausedUntil && { autoTrackingPausedAt: now(), autoTrackingPausedUntil }),
  };
}
