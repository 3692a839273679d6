import { UserState } from '../database/userState';
import { AppStateName, currentAppState } from '../foundation/appState';
import { t } from '../localization/translations';
import { openExternalLink } from '../navigation/externalLinks';
import { alerts } from '../platform/alerts';
import { sqlite } from '../platform/sqlite';
import { TrackingFlow } from '../trackingState/trackingFlow';
import { isNothingEntered } from '../ui/openWhenFree';
import { appInitialization } from './appInitialization';
import type { ApplicationStore } from './applicationStore';

/**
 * Whoever leaves this tab before they are signed in can go on in another one, such as that of the link from their e-mail.
 * Once they are, it has to be out of sight, record no trip, and hold nothing that they were about to enter.
 * Here the app begins anew only when it is asked to, or two windows would take the log from each other for ever.
 */
export async function shareWithOtherTabs({ getState }: ApplicationStore): Promise<void> {
  sqlite().onProblem(({ kind }) => {
    if (kind === 'takenOver') {
      const goOn = { text: t('storage.taken_over.button'), onPress: () => openExternalLink('/') };
      alerts().show(t('storage.taken_over.title'), undefined, [goOn]);
    }
  });
  await appInitialization();
  sqlite().shareWhile?.(() => {
    const { auth, controlFlow } = getState();
    if (!UserState.get().userId) {
      return !auth.isFetching && !auth.signupInProgress;
    }
    const isOutOfSight = currentAppState() === AppStateName.BACKGROUND;
    const isIdle = controlFlow.initUserAndPermissionsDone && TrackingFlow.getCurrentState() === 'IDLE';
    return isOutOfSight && isIdle && isNothingEntered();
  });
}
