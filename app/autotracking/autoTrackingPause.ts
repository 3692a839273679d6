import { AutoTrackingState } from '../database/schemas/appInstallation';
import { now } from '../foundation/clock';
import { getAutoTrackingState, saveAutoTrackingState } from './autoTrackingSettings';

/** Whether trips must not start by themselves now. A pause whose time has come ends here, if nobody ended it before. */
export function isAutoTrackingPaused(): boolean {
  const { autoTrackingState, autoTrackingPausedUntil: until } = getAutoTrackingState();
  if (autoTrackingState !== AutoTrackingState.PAUSED || !until) {
    return false;
  }
  if (until < now()) {
    saveAutoTrackingState({ state: AutoTrackingState.ON });
    return false;
  }
  return true;
}
