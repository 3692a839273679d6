import { getAppInstallationRecord } from '../database/autoTrackingSettings';
import { AutoTrackingState } from '../database/schemas/appInstallation';
import { AppInstallationDAO } from '../database/userDatabase';
import { now } from '../foundation/clock';
import { conlogTracking } from '../foundation/logUtil';
import { trySyncWhenIdle } from '../sync/syncUtils';

interface NewAutoTrackingState {
  state: AutoTrackingState;
  /** Only for "paused". */
  pausedUntil?: Date;
}

/** Only writes the switch: whoever turns it starts or stops the monitoring. */
export function saveAutoTrackingState(newState: NewAutoTrackingState): void {
  conlogTracking('saveAutoTrackingState', newState);
  const { state, pausedUntil } = newState;
  const installation = getAppInstallationRecord();
  if (!installation) {
    return;
  }
  const { setValueAndChange } = AppInstallationDAO();
  setValueAndChange(installation, 'autoTrackingState', state);
  if (state === AutoTrackingState.PAUSED) {
    setValueAndChange(installation, 'autoTrackingPausedAt', now());
    setValueAndChange(installation, 'autoTrackingPausedUntil', pausedUntil ?? null);
  } else {
    for (const attribute of ['autoTrackingPausedAt', 'autoTrackingPausedUntil'] as const) {
      if (installation[attribute]) {
        setValueAndChange(installation, attribute, null);
      }
    }
  }
  trySyncWhenIdle();
}
