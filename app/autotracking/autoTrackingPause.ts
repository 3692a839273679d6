import { getAutoTrackingState } from '../database/autoTrackingSettings';
import { AutoTrackingState } from '../database/schemas/appInstallation';
import { clearBackgroundTimeout, setBackgroundTimeout } from '../foundation/backgroundTimeouts';
import { now } from '../foundation/clock';
import { millisUntil } from '../foundation/dates';
import { conlogLogic } from '../foundation/logUtil';
import { processState } from '../platform/processState';
import { GeoLibConfiguration } from '../sensing/geoLibConfiguration';
import { endStandby } from '../trackingState/standby';
import { saveAutoTrackingState } from './saveAutoTrackingState';

// A pause continues after a restart of the app, but its timer doesn't. The first check after the restart ends a pause
// that is over.

const memory = processState(() => ({ resumeTimer: undefined as number | undefined }));

/** Before `until`, no trip starts automatically. */
export function pauseAutoTracking(until: Date): void {
  conlogLogic('pauseAutoTracking', { until });
  saveAutoTrackingState({ state: AutoTrackingState.PAUSED, pausedUntil: until });
  GeoLibConfiguration.pauseChanged();
  armResumeTimer(until);
  endStandby();
}

export function isAutoTrackingPaused(): boolean {
  return getPauseEnd() !== undefined;
}

/** Ends a pause that is over, or sets the timer for its end. Call this when the app comes to the foreground. */
export function updateAutoTrackingPausedState(): void {
  clearResumeTimer();
  const until = getPauseEnd();
  if (until) {
    armResumeTimer(until);
  }
}

/** Ends a pause that is over. Returns undefined if auto tracking isn't paused. */
function getPauseEnd(): Date | undefined {
  const { autoTrackingState, autoTrackingPausedUntil: until } = getAutoTrackingState();
  conlogLogic('autoTrackingPause', { autoTrackingState, until });
  if (autoTrackingState !== AutoTrackingState.PAUSED || !until) {
    return undefined;
  }
  if (until < now()) {
    saveAutoTrackingState({ state: AutoTrackingState.ON });
    GeoLibConfiguration.pauseChanged();
    return undefined;
  }
  return until;
}

function armResumeTimer(until: Date): void {
  clearResumeTimer();
  // The timer runs a millisecond longer, because the pause includes the moment `until` itself.
  memory.resumeTimer = setBackgroundTimeout(updateAutoTrackingPausedState, millisUntil(until) + 1);
}

function clearResumeTimer(): void {
  if (memory.resumeTimer !== undefined) {
    clearBackgroundTimeout(memory.resumeTimer);
    memory.resumeTimer = undefined;
  }
}
