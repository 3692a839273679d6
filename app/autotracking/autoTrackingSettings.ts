import type { AppInstallationRecord } from '../database/schemas/appInstallation';
import { AutoTrackingState } from '../database/schemas/appInstallation';
import { AppInstallationDAO, TrackingSettingDAO } from '../database/userDatabase';
import { now } from '../foundation/clock';

export type AutoTrackingMethod = 'beacon' | 'motion' | 'none';

/** The record of this installation; user initialisation creates it. */
export function getAppInstallationRecord(): AppInstallationRecord | undefined {
  return AppInstallationDAO().getAll()[0];
}

/** The method that the user chose, whether auto tracking is switched on or not. */
export function getAutoTrackingMethod(): AutoTrackingMethod {
  if (getSetting('beacon')?.isActive) {
    return 'beacon';
  }
  return getSetting('motion')?.isActive ? 'motion' : 'none';
}

function getSetting(method: 'beacon' | 'motion') {
  return TrackingSettingDAO().getAll('trackingMethod == $0', method)[0];
}

export function getAutoTrackingState() {
  const installation = getAppInstallationRecord();
  return {
    autoTrackingState: installation?.autoTrackingState,
    autoTrackingPausedAt: installation?.autoTrackingPausedAt,
    autoTrackingPausedUntil: installation?.autoTrackingPausedUntil,
  };
}

interface NewAutoTrackingState {
  state: AutoTrackingState;
  /** Only for "paused". */
  pausedUntil?: Date;
}

/** The server learns of the switch with the next synchronisation. */
export function saveAutoTrackingState({ state, pausedUntil }: NewAutoTrackingState): void {
  const installation = getAppInstallationRecord();
  if (!installation) {
    return;
  }
  const { setValueAndChange } = AppInstallationDAO();
  setValueAndChange(installation, 'autoTrackingState', state);
  if (state === AutoTrackingState.PAUSED) {
    setValueAndChange(installation, 'autoTrackingPausedAt', now());
    setValueAndChange(installation, 'autoTrackingPausedUntil', pausedUntil ?? null);
    return;
  }
  for (const attribute of ['autoTrackingPausedAt', 'autoTrackingPausedUntil'] as const) {
    if (installation[attribute]) {
      setValueAndChange(installation, attribute, null);
    }
  }
}
